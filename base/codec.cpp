/*
 * Compresses, encodes, digests and checks bytes, with zlib and OpenSSL for the heavy work and
 * plain loops for hex and Base64. Functions share no changing state, so they can be called in any
 * order. Digests are made in binary and leave as hex through ToHex, and a stored password comes
 * back through FromHex before it is compared. Bad input gives an empty optional or false, while a
 * failing library ends in bad_alloc or, where going on would be pointless, in abort.
 */
#include "base/codec.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>
#include <zlib.h>

namespace base
{

namespace
{

constexpr char base64Letters[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

constexpr std::size_t mostAtOnce = ~uInt(0); // zlib counts in 32 bits

// Frees the zlib stream at the end of the scope.
struct Inflating {
    z_stream stream = {};
    ~Inflating() { inflateEnd(&stream); }
};

std::string Digest(const EVP_MD* kind, Bytes data)
{
    std::uint8_t digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (!EVP_Digest(data.data(), data.size(), digest, &size, kind, nullptr))
        std::abort(); // OpenSSL lacks the digest: nothing would work
    return ToHex({digest, size});
}

constexpr std::size_t saltSize = 16;

// Derives 32 raw bytes from password and salt with scrypt. The same pair gives the same bytes,
// which is what IsPassword relies on.
std::string SlowDigest(std::string_view password, std::string_view salt)
{
    // These costs aren't stored with the digest, so changing rounds, blocks or lanes makes every
    // stored password fail. Scrypt needs about 128 * rounds * blocks bytes, here 128 * 32768 * 8 =
    // 32 MiB, and fails if mostMemory is below its need.
    constexpr std::uint64_t rounds = 1 << 15, blocks = 8, lanes = 1, mostMemory = 64 << 20;
    std::string key(32, '\0');
    if (EVP_PBE_scrypt(password.data(), password.size(), AsBytes(salt).data(), salt.size(), rounds, blocks, lanes,
            mostMemory, reinterpret_cast<std::uint8_t*>(key.data()), key.size())
        != 1)
        throw std::bad_alloc();
    return key;
}

}

std::string Deflate(Bytes data, int level, Wrapping wrapping)
{
    z_stream stream = {};
    // zlib reads the wrapping from the window bits: 15 is the largest window with a zlib header,
    // 16 more asks for gzip, and a negative number means raw data.
    const int window = wrapping == Wrapping::None ? -15 : wrapping == Wrapping::Gzip ? 15 + 16 : 15;
    if (deflateInit2(&stream, level, Z_DEFLATED, window, 8, Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::bad_alloc();
    std::string result(deflateBound(&stream, data.size()), '\0');
    assert(result.size() <= mostAtOnce);
    stream.next_in = const_cast<std::uint8_t*>(data.data());
    stream.avail_in = static_cast<uInt>(data.size());
    stream.next_out = reinterpret_cast<std::uint8_t*>(result.data());
    stream.avail_out = static_cast<uInt>(result.size());
    // deflateBound made room for the worst case, so a single call with Z_FINISH writes the whole
    // stream. total_out then gives the length to keep.
    deflate(&stream, Z_FINISH);
    result.resize(stream.total_out);
    deflateEnd(&stream);
    return result;
}

std::optional<std::string> Inflate(Bytes data, std::size_t most, Wrapping wrapping)
{
    // Starts zeroed, so that inflateEnd merely refuses it when the function returns before
    // inflateInit2 has run.
    Inflating inflating;
    z_stream& stream = inflating.stream;
    // Adding 32 lets zlib tell zlib and gzip headers apart by itself. Raw data has no header to
    // recognise, so the caller must name it.
    if (data.size() > mostAtOnce || inflateInit2(&stream, wrapping == Wrapping::None ? -15 : 15 + 32) != Z_OK)
        return {};
    stream.next_in = const_cast<std::uint8_t*>(data.data());
    stream.avail_in = static_cast<uInt>(data.size());
    std::string result;
    char room[32768];
    for (;;) {
        stream.next_out = reinterpret_cast<std::uint8_t*>(room);
        stream.avail_out = sizeof room;
        const int state = inflate(&stream, Z_NO_FLUSH);
        result.append(room, sizeof room - stream.avail_out);
        // Checked after each piece, so a small input that unpacks to a huge one is stopped at most
        // 32 KiB beyond the limit.
        if (result.size() > most)
            return {};
        // Bytes left after the end of the stream make the input invalid.
        if (state == Z_STREAM_END)
            return stream.avail_in == 0 ? std::optional(std::move(result)) : std::nullopt;
        // With the input used up and room still free, zlib has nothing more to give, so the data
        // was cut short. A full room may only mean that more output is waiting.
        if (state != Z_OK || (stream.avail_in == 0 && stream.avail_out > 0))
            return {};
    }
}

std::string ToBase64(Bytes data)
{
    std::string text;
    text.reserve((data.size() + 2) / 3 * 4);
    for (std::size_t i = 0; i < data.size(); i += 3) {
        const std::size_t left = data.size() - i;
        // Packs three bytes into 24 bits, with zeros for missing ones. The single byte 77 becomes
        // 77 << 16, whose first two letters are 19 (T) and 16 (Q), giving "TQ==".
        const std::uint32_t group = data[i] << 16 | (left > 1 ? data[i + 1] << 8 : 0) | (left > 2 ? data[i + 2] : 0);
        text += base64Letters[group >> 18];
        text += base64Letters[group >> 12 & 63];
        text += left > 1 ? base64Letters[group >> 6 & 63] : '=';
        text += left > 2 ? base64Letters[group & 63] : '=';
    }
    return text;
}

std::optional<std::string> FromBase64(std::string_view text)
{
    // Maps a character to its 6 bits, or to -1. The equals sign is -1 too, so padding anywhere but
    // at the end is refused below.
    static const auto values = [] {
        std::array<std::int8_t, 256> table;
        table.fill(-1);
        for (int i = 0; i < 64; ++i)
            table[static_cast<std::uint8_t>(base64Letters[i])] = static_cast<std::int8_t>(i);
        return table;
    }();
    if (text.size() % 4 != 0)
        return {};
    const std::size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    std::string data;
    data.reserve(text.size() / 4 * 3);
    for (std::size_t i = 0; i < text.size(); i += 4) {
        std::uint32_t group = 0;
        // Only the last group may be short: "TQ==" has 2 letters there and yields 1 byte.
        const std::size_t letters = i + 4 == text.size() ? 4 - padding : 4;
        for (std::size_t k = 0; k < letters; ++k) {
            const int value = values[static_cast<std::uint8_t>(text[i + k])];
            if (value < 0)
                return {};
            group |= static_cast<std::uint32_t>(value) << (18 - 6 * k);
        }
        // Two, three or four letters hold one, two or three whole bytes.
        for (std::size_t k = 0; k + 1 < letters; ++k)
            data += static_cast<char>(group >> (16 - 8 * k));
        // The unused bits of the last group must be zero, as every encoder writes them.
        if (letters < 4 && group & (letters == 2 ? 0xFFFF : 0xFF))
            return {};
    }
    return data;
}

std::string ToHex(Bytes data)
{
    static constexpr char digits[] = "0123456789abcdef";
    std::string text;
    text.reserve(data.size() * 2);
    for (const std::uint8_t byte : data) {
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

std::optional<std::string> FromHex(std::string_view text)
{
    const auto value = [](char c) {
        // Setting bit 32 turns A-F into a-f, so both cases are read.
        return c >= '0' && c <= '9' ? c - '0' : (c | 32) >= 'a' && (c | 32) <= 'f' ? (c | 32) - 'a' + 10 : -1;
    };
    if (text.size() % 2 != 0)
        return {};
    std::string data;
    for (std::size_t i = 0; i < text.size(); i += 2) {
        const int high = value(text[i]), low = value(text[i + 1]);
        if (high < 0 || low < 0)
            return {};
        data += static_cast<char>(high << 4 | low);
    }
    return data;
}

std::string Md5(Bytes data)
{
    return Digest(EVP_md5(), data);
}

std::string Sha1(Bytes data)
{
    return Digest(EVP_sha1(), data);
}

std::string Sha256(Bytes data)
{
    return Digest(EVP_sha256(), data);
}

std::string PasswordDigest(std::string_view password)
{
    const std::string salt = RandomBytes(saltSize);
    // The salt goes first and unhidden, since IsPassword needs it to repeat the derivation: 16 +
    // 32 bytes, or 96 hex digits.
    return ToHex(AsBytes(salt + SlowDigest(password, salt)));
}

bool IsPassword(std::string_view given, std::string_view digest)
{
    // Invalid hex becomes an empty string, which the length check then refuses like a digest with
    // nothing after its salt.
    const std::string kept = FromHex(digest).value_or("");
    if (kept.size() <= saltSize)
        return false;
    const std::string_view all = kept;
    return SameSecret(SlowDigest(given, all.substr(0, saltSize)), all.substr(saltSize));
}

bool IsSigned(Bytes data, Bytes signature, Bytes publicKey)
{
    // Null if the key has the wrong length, so a malformed key gives false just as a wrong
    // signature does.
    const std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)> key(
        EVP_PKEY_new_raw_public_key(EVP_PKEY_ED25519, nullptr, publicKey.data(), publicKey.size()), &EVP_PKEY_free);
    const std::unique_ptr<EVP_MD_CTX, void (*)(EVP_MD_CTX*)> context(EVP_MD_CTX_new(), &EVP_MD_CTX_free);
    // The digest argument stays null because Ed25519 hashes internally, and it takes the data in
    // one call rather than in pieces.
    return key && context && EVP_DigestVerifyInit(context.get(), nullptr, nullptr, nullptr, key.get()) == 1
        && EVP_DigestVerify(context.get(), signature.data(), signature.size(), data.data(), data.size()) == 1;
}

std::string RandomBytes(std::size_t count)
{
    std::string bytes(count, '\0');
    if (RAND_bytes(reinterpret_cast<std::uint8_t*>(bytes.data()), static_cast<int>(count)) != 1)
        std::abort(); // a predictable value would be worse
    return bytes;
}

std::int64_t RandomNumber()
{
    std::int64_t number = 0;
    // Without the cast, a byte above 127 could be negative and its sign bits would overwrite the
    // bytes already gathered. Six bytes keep the number from 0 to 2^48 - 1.
    for (const char byte : RandomBytes(6))
        number = number << 8 | static_cast<unsigned char>(byte);
    return number;
}

std::string NewGuid()
{
    std::string bytes = RandomBytes(16);
    // The upper half of this byte marks version 4, a random GUID; the top two bits of byte 8 mark
    // the standard variant. The other 122 bits stay random.
    bytes[6] = static_cast<char>((bytes[6] & 0x0F) | 0x40);
    bytes[8] = static_cast<char>((bytes[8] & 0x3F) | 0x80);
    std::string text = ToHex(AsBytes(bytes));
    // From back to front, so that an inserted dash doesn't shift the positions still to come.
    for (const int at : {20, 16, 12, 8})
        text.insert(static_cast<std::size_t>(at), 1, '-');
    return text;
}

bool SameSecret(std::string_view a, std::string_view b)
{
    // CRYPTO_memcmp takes one length for both, so differing sizes must be ruled out first.
    return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}

}
