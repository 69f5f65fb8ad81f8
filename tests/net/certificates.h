/*
 * Makes short-lived X.509 certificates with OpenSSL, so that tests need no stored key files. The
 * constructor does the whole job: it makes a key, fills in the certificate and signs it, with its
 * own key or the issuer's. The other methods hand out the certificate, its key or its fingerprint
 * as text.
 */
#pragma once

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <memory>
#include <string>

// A certificate with its key, made on the spot.
class Certificate {
public:
    // Signed by `issuer`, or by itself. `subject` names it: "CN=host" parts joined by "/".
    explicit Certificate(const std::string& subject, const Certificate* issuer = nullptr,
                         long secondsLeft = 3600)
        : key_(EVP_EC_gen("P-256"), EVP_PKEY_free), x509_(X509_new(), X509_free) {
        // Shared by the whole process, so that no two certificates get the same serial number.
        static long serial = 0;
        X509_set_version(x509_.get(), X509_VERSION_3);
        ASN1_INTEGER_set(X509_get_serialNumber(x509_.get()), ++serial);
        // Valid since two hours ago. With a secondsLeft of -3600 the certificate ended an hour ago
        // but still has a proper period of validity.
        X509_gmtime_adj(X509_getm_notBefore(x509_.get()), -7200);
        X509_gmtime_adj(X509_getm_notAfter(x509_.get()), secondsLeft);
        X509_set_pubkey(x509_.get(), key_.get());

        X509_NAME* name = X509_get_subject_name(x509_.get());
        // For "O=Test/CN=host" the first round finds '=' at 1 and '/' at 6, adds O with "Test" and
        // goes on at 7; the second runs to the end. Each part needs its '=', and a value can't
        // contain '/'.
        for (std::size_t at = 0; at < subject.size();) {
            std::size_t end = std::min(subject.find('/', at), subject.size()), equals = subject.find('=', at);
            std::string value = subject.substr(equals + 1, end - equals - 1);
            X509_NAME_add_entry_by_txt(name, subject.substr(at, equals - at).c_str(), MBSTRING_UTF8,
                                       reinterpret_cast<const unsigned char*>(value.c_str()), -1, -1, 0);
            at = end + 1;
        }
        // Copies the name, so for a self-signed certificate the subject must be complete by now.
        X509_set_issuer_name(x509_.get(), X509_get_subject_name((issuer ? *issuer : *this).x509_.get()));
        // Only a self-signed certificate becomes an authority.
        if (!issuer) extend(NID_basic_constraints, "critical,CA:TRUE");
        // Comes last, since the signature covers everything set above. The issuer is not needed
        // afterwards.
        X509_sign(x509_.get(), (issuer ? *issuer : *this).key_.get(), EVP_sha256());
    }

    std::string pem() const {
        return text([this](BIO* out) { PEM_write_bio_X509(out, x509_.get()); });
    }
    std::string key() const {
        return text([this](BIO* out) {
            PEM_write_bio_PrivateKey(out, key_.get(), nullptr, nullptr, 0, nullptr, nullptr);
        });
    }
    // The SHA-1 digest of the certificate as 40 uppercase hex digits without separators.
    std::string thumbprint() const {
        unsigned char digest[20];
        X509_digest(x509_.get(), EVP_sha1(), digest, nullptr);
        std::string hex;
        for (unsigned char byte : digest) {
            char two[3];
            std::snprintf(two, sizeof two, "%02X", byte);
            hex += two;
        }
        return hex;
    }

private:
    void extend(int kind, const char* value) {
        X509_EXTENSION* extension = X509V3_EXT_conf_nid(nullptr, nullptr, kind, value);
        X509_add_ext(x509_.get(), extension, -1);
        // X509_add_ext stores a copy, so this one is still ours to free.
        X509_EXTENSION_free(extension);
    }
    template <class Write>
    static std::string text(Write write) {
        std::unique_ptr<BIO, decltype(&BIO_free)> out(BIO_new(BIO_s_mem()), BIO_free);
        write(out.get());
        char* bytes = nullptr;
        long size = BIO_get_mem_data(out.get(), &bytes);
        // The bytes belong to the BIO and have no terminator, so they are copied by length before
        // it is freed.
        return {bytes, static_cast<std::size_t>(size)};
    }

    std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key_;
    std::unique_ptr<X509, decltype(&X509_free)> x509_;
};
