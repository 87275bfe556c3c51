#pragma once

#include <httplib.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <atomic>
#include <functional>
#include <string>
#include <thread>

// A certificate for 127.0.0.1 or for somebody else, signed by itself, and its key.
struct Certificate {
  EVP_PKEY* key = EVP_RSA_gen(2048);
  X509* x509 = X509_new();

  explicit Certificate(const char* subject) {
    X509_set_version(x509, 2);
    ASN1_INTEGER_set(X509_get_serialNumber(x509), 1);
    X509_gmtime_adj(X509_getm_notBefore(x509), -3600);
    X509_gmtime_adj(X509_getm_notAfter(x509), 3600);
    X509_set_pubkey(x509, key);
    X509_NAME* name = X509_get_subject_name(x509);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const uint8_t*>("test"), -1, -1, 0);
    X509_set_issuer_name(x509, name);
    X509_EXTENSION* extension = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, subject);
    X509_add_ext(x509, extension, -1);
    X509_EXTENSION_free(extension);
    X509_sign(x509, key, EVP_sha256());
  }
  Certificate(const Certificate&) = delete;
  ~Certificate() {
    X509_free(x509);
    EVP_PKEY_free(key);
  }
};

// A real server over TLS on this machine.
class TlsServer {
 public:
  // `subject` as in "IP:127.0.0.1"; `setUp` adds the pages.
  TlsServer(const char* subject, const std::function<void(httplib::Server&)>& setUp)
      : certificate_(subject), server_(certificate_.x509, certificate_.key) {
    setUp(server_);
    server_.set_keep_alive_max_count(1);  // every request shows its certificate, and the end needn't wait
    port_ = server_.bind_to_any_port("127.0.0.1");
    thread_ = std::thread([this] { server_.listen_after_bind(); });
    while (!server_.is_running()) std::this_thread::yield();
  }
  ~TlsServer() {
    stopping_ = true;
    server_.stop();
    thread_.join();
  }
  std::string url(const std::string& path) const { return "https://127.0.0.1:" + std::to_string(port_) + path; }
  void writeCertificate(const std::string& file) const {
    FILE* out = fopen(file.c_str(), "w");
    PEM_write_X509(out, certificate_.x509);
    fclose(out);
  }
  // A page that never answers, and one whose answer never ends.
  void silence() const {
    while (!stopping_) std::this_thread::sleep_for(std::chrono::milliseconds(5));
  }
  void talkForever(httplib::Response& response) const {
    response.set_chunked_content_provider("text/plain", [this](size_t, httplib::DataSink& sink) {
      return !stopping_ && sink.write(std::string(1 << 16, 'x').data(), 1 << 16);
    });
  }

 private:
  Certificate certificate_;
  httplib::SSLServer server_;
  std::atomic<bool> stopping_ = false;
  int port_ = 0;
  std::thread thread_;
};
