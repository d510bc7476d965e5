/*
 * Builds a key pair and a certificate in memory with OpenSSL, signs the one with the other and
 * writes both to disk.
 */
#pragma once
// A fresh certificate that signs itself, for a TLS server in a test.

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <memory>
#include <string>

namespace ravo {

/// Writes `certificate` and `key` as PEM files; the certificate is good for `host` only.
inline void makeCertificate(const std::string& certificate, const std::string& key, const std::string& host) {
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> pair(EVP_EC_gen("P-256"), EVP_PKEY_free);
    const std::unique_ptr<X509, decltype(&X509_free)> x509(X509_new(), X509_free);
    X509_set_version(x509.get(), X509_VERSION_3);
    ASN1_INTEGER_set(X509_get_serialNumber(x509.get()), 1);
    // Valid from an hour ago until an hour from now, so a clock that is slightly off does not
    // matter.
    X509_gmtime_adj(X509_getm_notBefore(x509.get()), -3600);
    X509_gmtime_adj(X509_getm_notAfter(x509.get()), 3600);
    X509_NAME* const name = X509_get_subject_name(x509.get());
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_UTF8, reinterpret_cast<const unsigned char*>("test"), -1, -1, 0);
    // Issuer and subject are the same name, as the certificate vouches for itself.
    X509_set_issuer_name(x509.get(), name);
    X509_set_pubkey(x509.get(), pair.get());
    X509_EXTENSION* const names = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, ("DNS:" + host).c_str());
    // The certificate takes a copy of the extension, so ours is freed here.
    X509_add_ext(x509.get(), names, -1);
    X509_EXTENSION_free(names);
    // The signature covers the fields above, so it has to come after them.
    X509_sign(x509.get(), pair.get(), EVP_sha256());

    const auto write = [](const std::string& path, auto put) {
        // Closing the file at the end of the call also flushes it.
        const std::unique_ptr<BIO, decltype(&BIO_free)> file(BIO_new_file(path.c_str(), "w"), BIO_free);
        put(file.get());
    };
    write(certificate, [&](BIO* file) { PEM_write_bio_X509(file, x509.get()); });
    // No cipher is given, so the key is written without a password.
    write(key, [&](BIO* file) { PEM_write_bio_PrivateKey(file, pair.get(), nullptr, nullptr, 0, nullptr, nullptr); });
}

}
