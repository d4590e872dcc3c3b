// Makes a change of the roster one step for the store and for its listener, who keeps results under
// the names of people.
//
// The two lie in different files, and the program may be cut off between any two writes. So a
// change is noted before anything else is written. The store then makes it with one rename, of an
// index or of a folder, and that alone decides whether it has happened. Everything else is brought
// in line with what the store says, and only then does the note go. Whoever finds a note does the
// same before he changes anything.
//
// The name of the note tells how far the change is. It is "room.orb" while the listener makes room
// for somebody, "change.orb" during the change itself, and "room.orb" again while room that isn't
// needed any more is given back.
//
// A "change.orb" that is damaged can't be finished, and results may then lie under a name that the
// store doesn't have. It is set aside, and for as long as it lies there such results join whoever
// gets that name: their owner, when the change is made again.
//
// In the network editions the turn is also a lock, which ends with the program that holds it: a
// note that is found during one's own turn is one that nobody works on.
#pragma once

#include <functional>

#include "framework/foundation/file_spec.h"
#include "maker/people/login_name.h"
#include "maker/people/shared_file_lock.h"
#include "maker/people/store_host.h"

enum class SRosterLevel { kTeacher, kClass, kStudent };

// The place of somebody in a list, from the place of the list.
SRosterPlace PlaceIn(SRosterPlace list, SRosterLevel level, const SLoginNameObj& person);

// Where the listener keeps what is somebody's who isn't listed, while another one has his place.
// Nobody can be called so.
SRosterPlace GetWaitingPlace(SRosterLevel level, SRosterPlace place);
// Tells the listener that somebody has another name.
bool TellRenamed(SRosterEvents& events, SRosterLevel level, const SRosterPlace& old,
                 const SRosterPlace& renamed);

struct SRosterChange {
  // The values are stored.
  enum class Kind {
    kRename,    // has happened when the index has the new name
    kMove,      // has happened when `toFolder` is there
    kComeOrGo,  // of `to` and `toFolder` alone: he is there exactly if his folder is
  };
  Kind kind;
  SRosterLevel level;
  SRosterPlace from, to;
  SFileSpec fromFolder, toFolder;
  // Whether somebody gets the place `to` by a new name, a move or an import. What the listener has
  // there belongs to one who isn't listed any more, and has to make room. The note doesn't say it.
  bool isNewcomer = false;

  // A hidden name that is free beside both folders. What is being built, copied or deleted lies
  // under it, so that nobody ever sees half of it.
  SString aside;
  SString GetAsidePath(const SFileSpec& folder) const;
  void ChooseAside();

  SLoginList students = {};  // of a class that is deleted: who go with it
};

// For the rest of a block no other program changes the roster. Turns may lie within each other. The
// locks of lists come before it, never within.
class SRosterTurn {
 public:
  // Waits for others, and finishes the change that somebody was cut off in. The first turn in a
  // data folder also parts twins (twins.h).
  explicit SRosterTurn(SUserStore& store, bool askRetry = true);
  ~SRosterTurn();
  SRosterTurn(const SRosterTurn&) = delete;
  SRosterTurn& operator=(const SRosterTurn&) = delete;

  // Whether the turn was had, and the store and its listener agree.
  explicit operator bool() const;

  // Takes a turn only if there is something to do in it. True when nothing is left. Only here is a
  // damaged note set aside, since the user has to be told, and that is never done during a turn.
  static bool FinishNotedChange(SUserStore& store);
  // Whether a note that was set aside still lies there.
  static bool IsChangeLost(const SUserStore& store);

  // `commit` changes the store; its last write is the rename that decides. False when the change
  // has not happened. Either way the turn is no good afterwards if something is left to finish.
  bool Carry(const SRosterChange& change, const std::function<bool()>& commit);

 private:
  bool MakeRoom(SRosterLevel level, const SRosterPlace& place);
  bool Follow(const SRosterChange& change, const SRosterPlace& from, const SRosterPlace& to);
  bool TellDeleted(const SRosterChange& change);
  bool PartTwins();
  bool FinishNote();
  bool Finish(const SRosterChange& change);
  bool FinishRename(const SRosterChange& change);
  bool FinishMove(const SRosterChange& change);
  bool FinishComeOrGo(const SRosterChange& change);
  bool GiveBack(SRosterLevel level, const SRosterPlace& place, const SFileSpec& folder);
  bool GiveBackStudents(const SRosterChange& change);
  bool RenameNote(const char* from, const char* to);

  SUserStore& store_;
  SRosterTurn& outermost_;  // it speaks for all within it
  SSharedFileLock lock_;
  bool isSettled_ = false;  // only the outermost turn has this and the next
  bool isNoteDamaged_ = false;
};
