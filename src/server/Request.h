#pragma once

#include <limits>
#include <stdexcept>

#include "base/Json.h"

namespace server {

using base::Json;

// A request that can't be read or makes no sense.
class Refusal : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// The fields of a request: of a form, or of an object inside one. What is missing or of a wrong kind is a Refusal.
class Request {
 public:
  static Request ofForm(std::string_view form);
  static Request ofJson(std::string_view text);

  bool has(std::string_view key) const { return !fields_.get(key).isNull(); }
  std::string text(std::string_view key, size_t longest = 100) const;  // never empty
  int number(std::string_view key, int least = 0, int most = std::numeric_limits<int>::max()) const;
  Request object(std::string_view key) const;
  Json list(std::string_view key) const;  // also one that is written in a text

 private:
  explicit Request(Json fields) : fields_(std::move(fields)) {}
  Json fields_;
};

// An object that a document keeps under a key; made when it is missing.
Json under(Json document, std::string_view key);

}  // namespace server
