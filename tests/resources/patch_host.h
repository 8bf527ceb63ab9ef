#pragma once
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>

#include <atomic>
#include <csignal>
#include <map>
#include <string>
#include <thread>
#include <vector>

#include "transport/local_port.h"

/// A host with a certificate of its own making, which the test trusts.
struct PatchHost {
    std::map<std::string, std::string> files;
    SSL_CTX* context = SSL_CTX_new(TLS_server_method());
    int listening = socket(AF_INET, SOCK_STREAM, 0), port = listenHere(listening);
    std::atomic<int> connections = 0;
    std::thread thread;
    std::vector<std::thread> talks;

    PatchHost(std::map<std::string, std::string> files, const std::string& folder) : files(std::move(files)) {
        std::signal(SIGPIPE, SIG_IGN);                 // as the program does: a client may hang up on a slow machine
        EVP_PKEY* const key = EVP_EC_gen("P-256");
        X509* const certificate = X509_new();
        X509_set_version(certificate, 2);
        ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
        X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
        X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
        X509_set_pubkey(certificate, key);
        X509_NAME_add_entry_by_txt(X509_get_subject_name(certificate), "CN", MBSTRING_ASC,
                                   reinterpret_cast<const uint8_t*>("localhost"), -1, -1, 0);
        X509_set_issuer_name(certificate, X509_get_subject_name(certificate));
        X509_sign(certificate, key, EVP_sha256());
        FILE* const file = fopen((folder + "/trusted.pem").c_str(), "w");
        PEM_write_X509(file, certificate);
        fclose(file);
        setenv("SSL_CERT_FILE", (folder + "/trusted.pem").c_str(), 1);
        SSL_CTX_use_certificate(context, certificate);
        SSL_CTX_use_PrivateKey(context, key);          // it holds both from now on
        X509_free(certificate);
        EVP_PKEY_free(key);

        thread = std::thread([this] {
            for (int client; (client = accept(listening, nullptr, nullptr)) >= 0;)
                talks.emplace_back([this, client] { talk(client); });
        });
    }
    ~PatchHost() {
        shutdown(listening, SHUT_RDWR);
        thread.join();
        for (std::thread& talk : talks) talk.join();
        close(listening);
        SSL_CTX_free(context);
        unsetenv("SSL_CERT_FILE");
    }
    void talk(int client) {
        SSL* const ssl = SSL_new(context);
        SSL_set_fd(ssl, client);
        const timeval patience{.tv_sec = 1};           // a client may keep its line for later questions
        setsockopt(client, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
        if (SSL_accept(ssl) == 1) {
            const bool givesUpEarly = connections++ == 0;          // the first connection breaks after one file
            std::string asked;
            char piece[4096];
            for (int length, answered = 0;
                 !(givesUpEarly && answered) && (length = SSL_read(ssl, piece, sizeof piece)) > 0;) {
                asked.append(piece, size_t(length));
                for (size_t end; (end = asked.find("\r\n\r\n")) != asked.npos && !(givesUpEarly && answered);
                     asked.erase(0, end + 4), ++answered) {
                    const std::string path = asked.substr(4, asked.find_first_of(" ?", 4) - 4);
                    const auto file = files.find(path);
                    const std::string answer =
                        file == files.end()
                            ? "HTTP/1.1 404 None\r\nContent-Length: 0\r\n\r\n"
                            : "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(file->second.size()) + "\r\n\r\n" +
                                  file->second;
                    SSL_write(ssl, answer.data(), int(answer.size()));
                }
            }
        }
        SSL_free(ssl);
        close(client);
    }
};
