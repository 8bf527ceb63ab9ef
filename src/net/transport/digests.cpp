#include "net/transport/digests.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

#include <memory>
#include <stdexcept>

namespace {
std::span<const uint8_t> part(std::span<const uint8_t> input, int offset, int count) {
    if (offset < 0 || count < 0 || size_t(offset) + size_t(count) > input.size())
        throw std::out_of_range("the part lies outside the bytes");
    return input.subspan(offset, count);
}

template <class T> std::string join(std::span<const T> items) {
    if (items.empty()) return {};
    std::string out = "[";
    for (const T item : items) out.append(std::to_string(item)).append(",");
    out.back() = ']';
    return out;
}

std::vector<uint8_t> runAes(std::span<const uint8_t> input, bool encrypting) {
    if (AesHelper::password.size() != 16) throw std::runtime_error("the AES key is not set to 16 characters");
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    const auto* const key = reinterpret_cast<const uint8_t*>(AesHelper::password.data());
    std::vector<uint8_t> out(input.size() + 16);
    int length = 0, rest = 0;
    if (!context || input.size() > INT32_MAX - 16 ||
        !EVP_CipherInit_ex(context.get(), EVP_aes_128_ecb(), nullptr, key, nullptr, encrypting) ||
        !EVP_CipherUpdate(context.get(), out.data(), &length, input.data(), int(input.size())) ||
        !EVP_CipherFinal_ex(context.get(), out.data() + length, &rest))
        throw std::runtime_error(encrypting ? "encrypting failed" : "the bytes were not encrypted with this key");
    out.resize(length + rest);
    return out;
}
}  // namespace

std::string getMd5(std::span<const uint8_t> input) {
    uint8_t digest[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    if (!EVP_Digest(input.data(), input.size(), digest, &length, EVP_md5(), nullptr))
        throw std::runtime_error("there is no MD5");
    std::string out;
    for (unsigned i = 0; i < length; ++i) {
        out += "0123456789ABCDEF"[digest[i] >> 4];
        out += "0123456789ABCDEF"[digest[i] & 15];
    }
    return out;
}
std::string getMd5(std::span<const uint8_t> input, int count) { return getMd5(part(input, 0, count)); }
std::string getMd5(std::span<const uint8_t> input, int offset, int count) { return getMd5(part(input, offset, count)); }

std::string fromBase64(std::string_view text) {
    std::string out(text.size() / 4 * 3 + 1, 0);
    const int length = EVP_DecodeBlock(reinterpret_cast<uint8_t*>(out.data()),
                                       reinterpret_cast<const uint8_t*>(text.data()), int(text.size()));
    if (length < 0) throw std::invalid_argument("this is no Base64");
    const size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    out.resize(size_t(length) - padding);
    return out;
}

std::string signText(std::string_view key, std::string_view text) {
    uint8_t digest[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    if (!HMAC(EVP_sha256(), key.data(), int(key.size()), reinterpret_cast<const uint8_t*>(text.data()), text.size(), digest, &length))
        throw std::runtime_error("there is no SHA-256");
    std::string out;
    for (unsigned i = 0; i < length; ++i) {
        out += "0123456789abcdef"[digest[i] >> 4];
        out += "0123456789abcdef"[digest[i] & 15];
    }
    return out;
}

std::string toString(std::span<const uint8_t> input) { return join(input); }
std::string toString(std::span<const int> input) { return join(input); }
std::string toString(std::span<const uint8_t> input, int offset, int count) {
    return input.empty() ? std::string() : join(part(input, offset, std::max(count, 1)));
}

std::vector<uint8_t> AesHelper::encrypt(std::span<const uint8_t> input) { return runAes(input, true); }
std::vector<uint8_t> AesHelper::decrypt(std::span<const uint8_t> input) { return runAes(input, false); }
