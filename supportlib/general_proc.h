// What other programs ask the support library about an installed data folder: its teachers, classes
// and students, and how far a student is.
//
// The caller owns the block, says what he wants in it and finds the answers there. Numbers ("No")
// count from 1, indexes ("Idx") from 0, both in the order of the lists. Each text has room for as
// many bytes as its size says, which is at least 1 and never more than the field; a longer one is
// cut, and the rest of the field is filled with NUL. Names are in Windows-1252.
//
// One call at a time. Nothing is shown to the user and nothing is made in the data folder.
//
// For C and C++.
#pragma once

#include <stdalign.h>
#include <stdint.h>

// The layout is known to the callers: never change it.
typedef struct GeneralProcParams {
  int32_t op;           // GeneralProcOp
  uint8_t networkData;  // whether the folder knows teachers, as in the network editions
  uint8_t result;       // 1 when all that was named is there
  const char* dataPath;

  alignas(8) int32_t topCount;  // of teachers; without teachers, of classes
  int32_t topNo;
  char topName[52];
  int32_t topNameSize;

  int32_t teacherNo;  // only for network data

  int32_t classTotal;
  int32_t classNo;
  int32_t classIdx;
  char classTitle[52];
  int32_t classTitleSize;

  int32_t studentTotal;
  int32_t studentNo;
  int32_t studentIdx;
  int32_t currentMission;   // the last one whose new keys the student knows or is learning
  int32_t previousMission;  // the one before that of his options
  int32_t vocabLevel;       // 0 primary, 1 intermediate, 2 advanced
  char studentTitle[52];
  int32_t studentTitleSize;

  uint16_t version;
  char productCode[10];
  uint16_t productCodeSize;
} GeneralProcParams;

// In brackets what has to be filled in besides the data folder, then what is answered.
enum GeneralProcOp {
  GP_TOP_COUNT = 1,         // -> topCount
  GP_TOP_NAME = 2,          // (topNo) -> topName
  GP_COUNT_CLASSES = 3,     // (teacherNo) -> classTotal
  GP_GET_CLASS_NAME = 4,    // (teacherNo, classNo) -> classTitle, classIdx
  GP_COUNT_STUDENTS = 5,    // (teacherNo, classIdx) -> studentTotal
  GP_GET_STUDENT_INFO = 6,  // (teacherNo, classIdx, studentNo) -> all about him
  GP_HAS_DATA = 8,

  // Lists that are kept from call to call: load the teachers of network data, then the classes,
  // then the students, always with the same teacherNo and classIdx.
  GP_LOAD_TEACHERS = 9,         // -> topCount
  GP_LOADED_TEACHER_NAME = 10,  // (topNo) -> topName
  GP_LOAD_CLASSES = 11,         // (teacherNo) -> classTotal
  GP_LOADED_CLASS_NAME = 12,    // (teacherNo, classNo) -> classTitle, classIdx
  GP_LOAD_STUDENTS = 13,        // (teacherNo, classIdx) -> studentTotal
  GP_LOADED_STUDENT_NAME = 14,  // (teacherNo, classIdx, studentNo) -> studentTitle, studentIdx

  GP_PRODUCT_ID = 78,  // -> version, productCode
};

#ifdef __cplusplus
extern "C" {
#endif
void GeneralProc(GeneralProcParams* params);
#ifdef __cplusplus
}
#endif
