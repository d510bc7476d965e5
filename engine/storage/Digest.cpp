/*
 * Computes MD5 sums as hexadecimal text, for a file or for bytes in memory. Each call feeds a
 * hasher of its own and ends it once; a file goes through in pieces.
 */
#include "engine/storage/Digest.h"

#include <fmt/format.h>
#include <openssl/evp.h>

#include <array>
#include <fstream>
#include <memory>

namespace ravo {

namespace {

class Md5 {
public:
    Md5() { EVP_DigestInit_ex(_context.get(), EVP_md5(), nullptr); }
    void add(std::string_view bytes) { EVP_DigestUpdate(_context.get(), bytes.data(), bytes.size()); }
    std::string end() {
        std::array<unsigned char, EVP_MAX_MD_SIZE> digest;
        unsigned int size = 0;
        EVP_DigestFinal_ex(_context.get(), digest.data(), &size);
        return fmt::format("{:02x}", fmt::join(digest.begin(), digest.begin() + size, ""));
    }

private:
    std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> _context{EVP_MD_CTX_new(), EVP_MD_CTX_free};
};

}

std::string md5OfFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) return {};
    Md5 md5;
    std::array<char, 1 << 16> room;
    // The last read comes up short and fails the stream, but its bytes still count: 70000 bytes
    // come as 65536 and 4464, then as 0.
    while (file.read(room.data(), room.size()), file.gcount() > 0)
        md5.add({room.data(), static_cast<size_t>(file.gcount())});
    return md5.end();
}

std::string md5Of(std::string_view bytes) {
    Md5 md5;
    md5.add(bytes);
    return md5.end();
}

}
