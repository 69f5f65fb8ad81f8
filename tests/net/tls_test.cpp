#include <cstdlib>

#include "tests/net/certificates.h"
#include "tests/net/client_fixture.h"

namespace {

// The server shows a chain; the client knows one root by its thumbprint and the host that it must name.
class TlsTest : public ClientTest {
protected:
    // Whether the client connects to a server that holds the first of these certificates and sends them all.
    bool accepts(const std::vector<const Certificate*>& chain, std::string thumbprint,
                 std::string host = "game.example") {
        GameServer::Options options;
        options.key = chain.front()->key();
        for (auto* certificate : chain) options.certificate += certificate->pem();
        GameServer server(std::move(options));
        connect(server.port(),
                {.UseTLS = true, .CAThumbprint = std::move(thumbprint), .CATargetHost = std::move(host)});
        EXPECT_TRUE(until([this] { return accepted || !errors.empty(); }));
        EXPECT_EQ(errors.empty(), accepted);
        errors.clear();
        return accepted;
    }

    Certificate root{"O=Some Games/CN=game.example"};
    Certificate leaf{"CN=other.name", &root};
};

}  // namespace

TEST_F(TlsTest, TheChainMustLeadToThePinnedRoot) {
    EXPECT_TRUE(accepts({&leaf, &root}, root.thumbprint()));
    EXPECT_TRUE(accepts({&root}, root.thumbprint()));

    std::string lower = root.thumbprint();
    for (char& letter : lower) letter = static_cast<char>(std::tolower(letter));
    Certificate foreignRoot("CN=game.example");
    EXPECT_FALSE(accepts({&leaf, &root}, lower));
    EXPECT_FALSE(accepts({&leaf, &root}, foreignRoot.thumbprint()));
    EXPECT_FALSE(accepts({&leaf, &root}, root.thumbprint(), "another.example"));
    EXPECT_FALSE(accepts({&leaf, &root}, root.thumbprint(), ""));
    EXPECT_FALSE(accepts({&leaf}, root.thumbprint()));
}

TEST_F(TlsTest, TheRootAloneProvesNothing) {
    Certificate forged("CN=game.example");
    Certificate forgedLeaf("CN=game.example", &forged);
    EXPECT_FALSE(accepts({&forged, &root}, root.thumbprint()));
    EXPECT_FALSE(accepts({&forgedLeaf, &forged, &root}, root.thumbprint()));
    Certificate byLeaf("CN=game.example", &leaf);  // which is no authority
    EXPECT_FALSE(accepts({&byLeaf, &leaf, &root}, root.thumbprint()));
    Certificate expired("CN=game.example", &root, -60);
    EXPECT_FALSE(accepts({&expired, &root}, root.thumbprint()));
}

TEST_F(TlsTest, WhatThePhoneTrustsNeedsNoPin) {
    const Files::Path trusted = Files::Path(Options::text("data")) / "trusted.pem";
    Files::write(trusted, root.pem());
    setenv("SSL_CERT_FILE", trusted.c_str(), 1);
    EXPECT_TRUE(accepts({&leaf}, "", "other.name"));
    EXPECT_FALSE(accepts({&leaf}, "", "game.example"));  // the name is another host's
    EXPECT_FALSE(accepts({&leaf}, "", ""));              // and so it is of the host itself
    unsetenv("SSL_CERT_FILE");
}
