/*
 * Keeps named secrets as one JSON object, encrypted in one file with its key in another. Each get
 * decrypts the whole file; set and remove decrypt it, change the object and write it whole, so
 * nothing is cached between calls. load and save share crypt and must agree on how the file is
 * laid out.
 */
#include "services/credential_store.h"

#include <openssl/evp.h>

#include <memory>

#include "engine/app.h"
#include "engine/base/files.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/random.h"

namespace {

// AES-256-GCM. The file is the nonce, the encrypted JSON object, and the tag.
constexpr std::size_t keySize = 32, nonceSize = 12, tagSize = 16;

Files::Path folder() { return Files::Path(App::options().data) / "credentials"; }
Files::Path keyFile() { return folder() / "key"; }
Files::Path storeFile() { return folder() / "store"; }

std::string contentOf(const Files::Path& file) {
    return Files::exists(file) ? Files::read(file).value_or("") : "";
}

std::string randomBytes(std::size_t size) {
    std::string bytes(size, 0);
    Random::secureBytes(bytes.data(), static_cast<int>(size));
    return bytes;
}

// The values matter: they are handed to OpenSSL, for which 0 means decrypting and 1 encrypting.
enum Direction { Decrypt, Encrypt };

// In place. Encrypting fills `tag`, decrypting checks it.
bool crypt(Direction direction, const std::string& key, const std::string& nonce, std::string& text,
           std::string& tag) {
    using Bytes = const unsigned char*;
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> owned(EVP_CIPHER_CTX_new(),
                                                                           EVP_CIPHER_CTX_free);
    EVP_CIPHER_CTX* cipher = owned.get();
    auto* data = reinterpret_cast<unsigned char*>(text.data());
    int size = 0;
    // Stops at the first step that fails. The expected tag has to be set before the final step,
    // which compares it; a new tag exists only after that step. GCM keeps the length of the text,
    // so it can be overwritten in place. After a failed decryption the text is unverified and
    // mustn't be used.
    return cipher &&
           EVP_CipherInit_ex(cipher, EVP_aes_256_gcm(), nullptr, reinterpret_cast<Bytes>(key.data()),
                             reinterpret_cast<Bytes>(nonce.data()), direction) == 1 &&
           EVP_CipherUpdate(cipher, data, &size, data, static_cast<int>(text.size())) == 1 &&
           (direction == Encrypt ||
            EVP_CIPHER_CTX_ctrl(cipher, EVP_CTRL_GCM_SET_TAG, tagSize, tag.data()) == 1) &&
           EVP_CipherFinal_ex(cipher, data + size, &size) == 1 &&
           (direction == Decrypt ||
            EVP_CIPHER_CTX_ctrl(cipher, EVP_CTRL_GCM_GET_TAG, tagSize, tag.data()) == 1);
}

Json load() {
    const std::string key = contentOf(keyFile()), sealed = contentOf(storeFile());
    if (sealed.empty()) return Json::object();
    // The size is checked first, as the subtraction below would wrap for fewer than 28 bytes. Of
    // 100 bytes, the text is the 72 from offset 12, and the tag starts at 84.
    if (key.size() == keySize && sealed.size() >= nonceSize + tagSize) {
        std::string text = sealed.substr(nonceSize, sealed.size() - nonceSize - tagSize);
        std::string tag = sealed.substr(sealed.size() - tagSize);
        if (crypt(Decrypt, key, sealed.substr(0, nonceSize), text, tag))
            if (Json secrets = parseJson(text); secrets.is_object()) return secrets;
    }
    logError("[CredentialStore] The stored credentials can't be read; they count as empty");
    return Json::object();
}

void save(const Json& secrets) {
    std::string key = contentOf(keyFile());
    if (key.size() != keySize) {
        // The first save makes the key, as does one that finds a key of the wrong length. It is
        // stored before it is used, since a store without its key can't be read.
        key = randomBytes(keySize);
        if (!Files::writeSafely(keyFile(), key)) return;
    }
    // New for each save: GCM no longer protects when a nonce is used twice with one key.
    const std::string nonce = randomBytes(nonceSize);
    std::string text = writeJson(secrets), tag(tagSize, 0);
    if (crypt(Encrypt, key, nonce, text, tag)) Files::writeSafely(storeFile(), nonce + text + tag);
    else logError("[CredentialStore] The credentials can't be encrypted; they are not stored");
}

}  // namespace

std::optional<std::string> CredentialStore::get(std::string_view name) {
    const Json secrets = load();
    const Json& secret = member(secrets, name);
    return secret.is_string() ? std::optional(secret.get<std::string>()) : std::nullopt;
}

void CredentialStore::set(std::string_view name, std::string_view secret) {
    Json secrets = load();
    secrets[std::string(name)] = secret;
    save(secrets);
}

void CredentialStore::remove(std::string_view name) {
    // erase returns how many entries it removed, so an unknown name causes no write.
    if (Json secrets = load(); secrets.erase(std::string(name))) save(secrets);
}

void CredentialStore::clear() { Files::remove(folder()); }
