#pragma once

#include <map>
#include <memory>

#include "framework/platform/drawing/draw_obj.h"
#include "framework/platform/printing/printer.h"

// A document on its way to the printer, as something to draw on. Drawing takes effect while a page
// is open; places and font sizes are points.
class SPrinterPort : public SDrawObj {
 public:
  SPrinterPort(SPrinter& printer, const SString& documentName);
  ~SPrinterPort() override;

  bool IsPrinter() const override { return true; }
  SPrinter& GetPrinter() { return printer_; }
  bool IsUsable() const { return printer_.IsReady(); }

  // False when it was open already, or when no document can be begun.
  bool Open();
  // Between Open and Close, unless it was aborted.
  bool IsOpen() const { return printout_ != nullptr; }

  // A page that is open is a drawing state, too.
  bool StartPage();
  bool EndPage();

  // Throws the document away: no page can be started any more.
  void Abort();

  // Sends the document on its way. The answer tells whether it went, and where it is when there is
  // no print queue.
  host::Printer::Delivery Close();

  // kSystemFont here is the document's plain font: Arial of 12 points.
  void SetFont(uint16_t fontId);

 protected:
  bool HasSurface() const override { return pageOpen_; }
  void OnStateBegun() override { SetFont(kSystemFont); }
  void PaintShape(const Shape& shape, const Pen* outline, const SColor* fill) override;
  void PaintLine(const SPoint& from, const SPoint& to, const Pen& pen) override;
  void PaintText(std::string_view text, int32_t x, int32_t y, const SFontEntry& font,
                 SColor color) override;
  void PaintPicture(const SPixelRows& picture, const SRect& from, const SRect& to,
                    int transparentIndex, bool smooth) override;
  int32_t MeasureText(std::string_view text, const SFontEntry& font) const override;

 private:
  host::Printout& Clipped();
  const host::Font& PaperFont(const SFontEntry& font) const;

  SPrinter& printer_;
  const SString documentName_;
  const uint16_t plainFont_;
  std::unique_ptr<host::Printout> printout_;
  bool pageOpen_ = false;
  SRect clip_ = kNoClip;  // as the page has it
  mutable std::map<std::shared_ptr<const host::Font>, std::shared_ptr<const host::Font>>
      paperFonts_;
};
