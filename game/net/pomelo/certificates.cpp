/*
 * Decides during the TLS handshake whether a server's certificates are accepted. The usual
 * verification comes first; if it fails, the chain that the server sent is searched for the pinned
 * root and verified again with that root as the only trusted one.
 */
#include "game/net/pomelo/certificates.h"

#include <openssl/x509_vfy.h>

#include <memory>

namespace pomelo {

namespace {

// SHA-1 as capital hex digits without separators: byte 175 gives 175 >> 4 = 10 and 175 & 15 = 15,
// so "AF". The configured thumbprint must be written the same way to match.
std::string thumbprint(const X509* certificate) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned int size = 0;
    X509_digest(certificate, EVP_sha1(), digest, &size);
    std::string text;
    for (unsigned int i = 0; i < size; ++i) {
        constexpr const char* digits = "0123456789ABCDEF";
        text += {digits[digest[i] >> 4], digits[digest[i] & 15]};
    }
    return text;
}

std::string subject(const X509* certificate) {
    std::unique_ptr<BIO, decltype(&BIO_free)> out(BIO_new(BIO_s_mem()), BIO_free);
    // This format writes names as "CN=value" without spaces, which is what `isPinnedRoot` looks
    // for.
    X509_NAME_print_ex(out.get(), X509_get_subject_name(certificate), 0, XN_FLAG_RFC2253);
    char* text = nullptr;
    long size = BIO_get_mem_data(out.get(), &text);
    // Copies the text, as the buffer belongs to `out` and goes with it.
    return {text, static_cast<std::size_t>(size)};
}

bool isPinnedRoot(const X509* certificate, const ConnectionOptions& options) {
    // Without a target host nothing is pinned, and only the usual verification counts.
    return !options.CATargetHost.empty() && thumbprint(certificate) == options.CAThumbprint &&
           subject(certificate).find("CN=" + options.CATargetHost) != std::string::npos;
}

// Signatures and dates must hold from the server's own certificate up to the pinned root, which it has to
// send.
bool leadsToPinnedRoot(X509_STORE_CTX* presented, const ConnectionOptions& options) {
    STACK_OF(X509)* chain = X509_STORE_CTX_get0_untrusted(presented);
    for (int i = 0; i < sk_X509_num(chain); ++i) {
        X509* root = sk_X509_value(chain, i);
        if (!isPinnedRoot(root, options)) continue;
        // A new store with this root alone, so the system's certificates have no part in the
        // second verification.
        std::unique_ptr<X509_STORE, decltype(&X509_STORE_free)> trusted(X509_STORE_new(), X509_STORE_free);
        std::unique_ptr<X509_STORE_CTX, decltype(&X509_STORE_CTX_free)> check(X509_STORE_CTX_new(),
                                                                              X509_STORE_CTX_free);
        return X509_STORE_add_cert(trusted.get(), root) == 1 &&
               X509_STORE_CTX_init(check.get(), trusted.get(), X509_STORE_CTX_get0_cert(presented), chain) ==
                   1 &&
               X509_verify_cert(check.get()) == 1;
    }
    return false;
}

int validate(X509_STORE_CTX* presented, void* options) {
    if (X509_verify_cert(presented) == 1) return 1;
    if (!leadsToPinnedRoot(presented, *static_cast<const ConnectionOptions*>(options))) return 0;
    // The failed first verification left its error in the context; it is reset so that the result
    // agrees with the acceptance.
    X509_STORE_CTX_set_error(presented, X509_V_OK);
    return 1;
}

}  // namespace

void ValidateServerCertificate(asio::ssl::context& context, const ConnectionOptions& options) {
    asio::error_code ignored;  // without the system's certificates only the pinned root counts
    context.set_default_verify_paths(ignored);
    context.set_verify_mode(asio::ssl::verify_peer);
    // Replaces OpenSSL's own verification, which is why `validate` calls it itself. The pointer to
    // the options is read at each handshake.
    SSL_CTX_set_cert_verify_callback(context.native_handle(), validate,
                                     const_cast<ConnectionOptions*>(&options));
}

}  // namespace pomelo
