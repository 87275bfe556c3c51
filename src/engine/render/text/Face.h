#pragma once

#include <cstdint>
#include <memory>
#include <string>

struct FT_FaceRec_;
struct hb_font_t;

namespace engine {

// One font file of the system. Opened on first use, kept for the process.
class Face {
 public:
  static Face* installed(const std::string& name);  // by its file's name without the ending; none when it isn't there
  static Face* any();                               // whatever the system has; none when it has no fonts at all

  ~Face();
  const std::string& name() const { return name_; }
  uint16_t id() const { return id_; }
  bool has(uint32_t character) const;
  float unitsPerEm() const { return unitsPerEm_; }
  float capHeight() const { return capHeight_; }  // for a size of 1
  hb_font_t* shaper() const { return shaper_; }
  FT_FaceRec_* outlines() const { return outlines_; }

 private:
  Face(std::string name, const std::string& file);  // throws when the file is no font
  std::string name_;
  uint16_t id_ = 0;
  float unitsPerEm_ = 1000, capHeight_ = 0.7f;
  hb_font_t* shaper_ = nullptr;
  FT_FaceRec_* outlines_ = nullptr;
};

}  // namespace engine
