#pragma once

#include <cstdint>
#include <memory>

#include "data/objects/game_dob.h"
#include "maker/application/texts.h"

class SOrbApp;

// New, Open, Save: everything that asks a student about his game, or tells him about it.
//
// A game that was made or opened waits until its page comes and then takes the place of the present
// one (`SOrbApp::SetPendingGame`). So whoever says that something goes wrong, or cancels, still has
// the game he had.
class SGameFiles {
 public:
  explicit SGameFiles(SOrbApp& app) : app_(app) {}

  // Starts a new game, with the goals and progress of the options in force or with the given ones.
  bool New(STextId prompt = text::kAskSaveGame,
           const STeacherOptionsGameDob* gameOptions = nullptr);

  // Lets the student choose a game and opens it.
  bool Open(STextId prompt = text::kAskSaveGame);
  // A game for everybody, and with his consent that of somebody else, becomes a copy of his own.
  bool OpenFromFile(const SFileSpec& file, const SString& longName = SString());

  // The game that the student saved or opened last, here or on a disk. Not valid when that can't be
  // told; see SLastFile, also for `confirms`.
  SFileSpec FindLast(bool confirms = false) const;
  // What a student who logs on goes on with, where he chooses that himself. Who has no game yet is
  // asked whether to begin one.
  bool GoOn();

  // What a child goes on with where games are saved without asking. A damaged game is moved aside,
  // and gives way to an older one, or else to a new one.
  bool OpenAutomaticGame();

  // Asks for a file when there is none yet, when it can't be written to, or for `saveAs`.
  bool Save(bool saveAs = false);
  // Stores a game for everybody.
  bool SaveSharedCopy();
  // False when the student wants to stay. True also when he drops the changes.
  bool AskSaveChanges(STextId prompt);
  enum class Answer { kSave, kSaveAs, kDrop, kStay };
  Answer AskToSave(STextId prompt) const;

  // Writes the present game without a question or a message.
  bool SaveAutomatically();

  // An empty game of the present student.
  void InitNewGame(SGameDob& game) const;

  // Where the games of the present student lie that are saved without asking.
  SFileSpec GetAutoSaveFile() const;

 private:
  void Show(STextId complaint) const;
  bool HasGames() const;

  SFileSpec GetOwnFolder() const;        // on this computer
  SFileSpec ProvideStartFolder() const;  // for saving; his own is made where it is missing
  bool AskFileName(bool save, SFileSpec& file, SString& name, bool& shared) const;
  bool MaySaveTo(const SFileSpec& file) const;  // says why not
  bool Save(SGameDob& game, const SFileSpec& file, const SString& longName) const;
  bool Write(SGameDob& game, const SFileSpec& file, const SString& longName) const;
  bool SaveForAll(const SFileSpec& file, const SString& longName) const;

  bool TakeOver(SGameDob& game, const SFileSpec& file, const SString& longName) const;
  void SetOwner(SGameDob& game) const;
  bool IsOwner(const SGameDob& game) const;
  void GoOnWith(std::unique_ptr<SGameDob> game);

  SOrbApp& app_;
};
