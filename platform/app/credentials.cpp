/*
 * Stores one secret as Base64 text in a single file and reads it back. Set joins salt, nonce, tag
 * and encrypted secret in that order, and Get cuts them apart at the same offsets, so both must
 * change together. The file holds the salt but not the key: DeviceKey derives it again for each
 * call from the salt and the identity of the machine. A file from elsewhere thus gives a different
 * key, the tag doesn't match, and Get returns an empty string.
 */
#include "platform/app/credentials.h"

#include "base/codec.h"
#include "base/log.h"
#include "base/text.h"
#include "platform/app/application.h"
#include "platform/app/system.h"
#include "platform/files/files.h"

#include <filesystem>
#include <openssl/evp.h>
#include <openssl/hmac.h>

namespace platform
{

namespace
{

// File format, in text form: salt, nonce, tag, encrypted secret.
constexpr std::size_t saltSize = 16, nonceSize = 12, tagSize = 16, keySize = 32;

const std::uint8_t* At(std::string_view text, std::size_t place = 0)
{
    // OpenSSL wants unsigned bytes. The pointer is valid only as long as the text behind the view.
    return reinterpret_cast<const std::uint8_t*>(text.data()) + place;
}

std::string Path()
{
    const std::string& folder = Application::PersistentDataPath();
    // Without a data folder the path stays empty, and Set then refuses to write.
    return folder.empty() ? folder : folder + "/credential";
}

// A key derived from this machine and installation.
std::string DeviceKey(std::string_view salt)
{
    std::string device = System::DeviceId();
    for (const char* path : {"/etc/machine-id", "/var/lib/dbus/machine-id"})
        if (const auto machine = ReadFile(path)) {
            // Only the first file that can be read counts. Trimming drops its line end. Any change
            // to how this string is built changes the key, and credentials saved earlier can't be
            // read any more.
            device += base::Trim(*machine);
            break;
        }
    std::string key(keySize, '\0');
    // The salt is the HMAC key and the device the message. SHA-256 yields 32 bytes, which is
    // exactly keySize.
    HMAC(EVP_sha256(), salt.data(), static_cast<int>(salt.size()), At(device), device.size(),
        reinterpret_cast<std::uint8_t*>(key.data()), nullptr);
    return key;
}

enum class Way { Decipher, Encipher };

// AES-256-GCM. Encrypting writes `tag`; decrypting checks it.
std::optional<std::string> Cipher(
    Way way, std::string_view text, std::string_view key, std::string_view nonce, std::string& tag)
{
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(
        EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
    // GCM doesn't pad, so the result is as long as the input.
    std::string result(text.size(), '\0');
    auto* out = reinterpret_cast<std::uint8_t*>(result.data());
    int length = 0;
    const bool enciphers = way == Way::Encipher;
    // The chain stops at the first step that fails, also when there is no context. To decipher,
    // the tag has to be set before the final step, which compares it. The nonce has GCM's default
    // length of 12 bytes, so no call sets its length.
    bool fine = context
        && EVP_CipherInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, At(key), At(nonce), enciphers) == 1
        && (enciphers || EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, tagSize, tag.data()) == 1)
        && EVP_CipherUpdate(context.get(), out, &length, At(text), static_cast<int>(text.size())) == 1
        && EVP_CipherFinal_ex(context.get(), out + length, &length) == 1;
    // The tag exists only after the final step.
    if (fine && enciphers) {
        tag.resize(tagSize);
        fine = EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_GET_TAG, tagSize, tag.data()) == 1;
    }
    // If the tag didn't match, the deciphered bytes are dropped here instead of being returned.
    return fine ? std::optional(result) : std::nullopt;
}

}

std::string Credentials::Get()
{
    const auto file = ReadFile(Path());
    if (!file)
        return {};
    const std::string data = base::FromBase64(base::Trim(*file)).value_or("");
    // The three parts take 16 + 12 + 16 = 44 bytes, and at least one byte of secret must follow,
    // since Set stores no empty one. Text that isn't Base64 has become empty and fails here, too.
    if (data.size() > saltSize + nonceSize + tagSize) {
        const std::string_view all = data;
        std::string tag(all.substr(saltSize + nonceSize, tagSize));
        if (auto secret = Cipher(Way::Decipher, all.substr(saltSize + nonceSize + tagSize),
                DeviceKey(all.substr(0, saltSize)), all.substr(saltSize, nonceSize), tag))
            return std::move(*secret);
    }
    base::Log::Warning("the remembered login was kept by another device or is damaged: it has to be entered again");
    return {};
}

bool Credentials::Set(std::string_view secret)
{
    const std::string path = Path();
    if (secret.empty()) {
        std::error_code error;
        std::filesystem::remove(path, error);
        if (error)
            base::Log::Error(base::Concat("the remembered login couldn't be removed: ", error.message()));
        return !error;
    }
    // The game saves the credential with each change of its settings.
    if (secret == Get())
        return true;
    if (!Application::KeepsData())
        return false;
    // Fresh for each write: GCM must not use the same nonce twice with the same key.
    const std::string salt = base::RandomBytes(saltSize), nonce = base::RandomBytes(nonceSize);
    std::string tag;
    const auto hidden = Cipher(Way::Encipher, secret, DeviceKey(salt), nonce, tag);
    if (path.empty() || !hidden
        || !WriteFile(path, base::ToBase64(base::AsBytes(base::Concat(salt, nonce, tag, *hidden))))) {
        base::Log::Error("the login couldn't be remembered");
        return false;
    }
    base::Log::Info(base::Concat("the login is remembered in ", path, ", enciphered for this device"));
    return true;
}

}
