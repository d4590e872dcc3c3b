#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "framework/media/pools/dat_parser.h"
#include "framework/media/pools/pool_file.h"

// Builds the objects of a media pool out of the records of its file.
class SPoolLoader : public SDatParser {
 public:
  // The stream stands behind the pool's header.
  SPoolLoader(SPoolFile& pool, SDataStream& stream);

  // Reads everything and loads the pictures that are wanted at once. False after a fault.
  bool Load();

 protected:
  void Dib(const SDatDib& record) override;
  void Sound(const SDatSound& record) override;
  void Animation(const SDatAnimation& record) override;
  void Frame(const SDatFrame& record) override;
  void BeginLabel(const SString& label, int frame) override;
  void EndLabel(const SString& label, int frame) override;
  void EndAnimation() override;

  // A fault that doesn't stop the loading.
  virtual void Report(const SString& problem);

  SPoolFile& pool_;
  std::unique_ptr<SAnimation> animation_;  // whose frames are being read
  SString animationName_;

 private:
  struct ForwardReference {
    SString label;
    int frame;
  };
  int FindNextFrame(const SString& label);

  bool markLastUses_ = false;
  std::vector<ForwardReference> pending_;  // labels that stand further down
  std::vector<SOrbDib*> preload_;
};
