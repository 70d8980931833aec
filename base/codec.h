#pragma once

#include "base/forward.h"

// Compression, hex and Base64, digests, random bytes. Bytes are held in std::string or spans. Decoders check their
// input and return nothing when it is invalid.
namespace base
{

using Bytes = std::span<const std::uint8_t>;

inline Bytes AsBytes(std::string_view text)
{
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}

enum class Wrapping : std::uint8_t { Zlib, Gzip, None };

// Level 1 is fastest, 9 smallest.
std::string Deflate(Bytes data, int level = 6, Wrapping wrapping = Wrapping::Zlib);
// `wrapping` is needed for raw data only. Returns nothing if the data is damaged, has extra bytes at its end, or would
// grow beyond `most` bytes.
std::optional<std::string> Inflate(Bytes data, std::size_t most, Wrapping wrapping = Wrapping::Zlib);

std::string ToBase64(Bytes data);
std::optional<std::string> FromBase64(std::string_view text);
std::string ToHex(Bytes data); // lower case
std::optional<std::string> FromHex(std::string_view text);

// As lower-case hex digits.
std::string Md5(Bytes data);
std::string Sha1(Bytes data); // only where a protocol wants it
std::string Sha256(Bytes data);

// The form in which a password is stored: its salt, and a digest that is slow to compute.
std::string PasswordDigest(std::string_view password);
bool IsPassword(std::string_view given, std::string_view digest);

// Whether the owner of this public key signed the data (Ed25519: 32 bytes of key, 64 of signature).
bool IsSigned(Bytes data, Bytes signature, Bytes publicKey);

// Cryptographically secure random bytes, for keys, tokens and ids.
std::string RandomBytes(std::size_t count);
std::int64_t RandomNumber(); // of 48 bits: a double holds it, and hardly any comes twice
std::string NewGuid(); // "0f8fad5b-d9cb-469f-a165-70867728950e"

// Compares in constant time, so that the time taken tells nothing about the secrets.
bool SameSecret(std::string_view a, std::string_view b);

}
