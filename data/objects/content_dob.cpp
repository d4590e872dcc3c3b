#include "data/objects/content_dob.h"

#include "data/objects/record_fields.h"

static auto FieldsOf(const SContentDob*) {
  return std::tuple{
      SField("ContentStrings", &SContentDob::contentStrings, SRepeated{0, ""}),
  };
}
template class SRecord<SContentDob>;
