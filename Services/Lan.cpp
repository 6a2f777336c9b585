/*
 * Gives this machine a self-signed certificate and makes the code by which others join it. The
 * constructor reads certificate and key as a pair, makes both anew when that yields none, reads
 * them again and keeps a digest of what it read. JoinCode then puts this fingerprint beside the
 * address that Address picks from the running networks. Address itself needs no certificate.
 */
#include "Lan.h"
#include "Secrets.h"
#include <arpa/inet.h>
#include <filesystem>
#include <fstream>
#include <ifaddrs.h>
#include <memory>
#include <net/if.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509.h>
#include <sstream>
#include <unistd.h>

template <auto Free> struct Freed {
    void operator()(auto* thing) const { Free(thing); }
};
using File = std::unique_ptr<FILE, Freed<fclose>>;
using Certificate = std::unique_ptr<X509, Freed<X509_free>>;
using Key = std::unique_ptr<EVP_PKEY, Freed<EVP_PKEY_free>>;

// Subject and issuer are the same name and the key signs for itself, so a guest can know this
// certificate only by its fingerprint. Making it anew changes the key, and with it the fingerprint
// in codes given out before.
static void Make(const string& certificate, const string& keyFile) {
    Key key(EVP_EC_gen("P-256"));
    Certificate paper(X509_new());
    ASN1_INTEGER_set(X509_get_serialNumber(paper.get()), 1);
    // Versions count from zero here: 2 stands for X.509 v3.
    X509_set_version(paper.get(), 2);
    // Valid since yesterday, so a guest whose clock is up to a day slow accepts it too.
    X509_gmtime_adj(X509_getm_notBefore(paper.get()), -86400);
    X509_gmtime_adj(X509_getm_notAfter(paper.get()), 20L * 365 * 86400);
    X509_set_pubkey(paper.get(), key.get());
    auto* name = X509_get_subject_name(paper.get());
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("Tumbrovale"), -1, -1, 0);
    X509_set_issuer_name(paper.get(), name);
    // Signed last, since the signature covers all the fields set above.
    bool isDone = key && X509_sign(paper.get(), key.get(), EVP_sha256());
    File keyOut(fopen((keyFile + ".new").c_str(), "w")), out(fopen((certificate + ".new").c_str(), "w"));
    // fflush hands the text to the system and fsync puts it on the disk; both give 0 when all went
    // well. The renames must wait for that, or a power cut could leave a good name on an empty
    // file.
    if (!isDone || !keyOut || !out || !PEM_write_PrivateKey(keyOut.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr) ||
        !PEM_write_X509(out.get(), paper.get()) || fflush(keyOut.get()) || fflush(out.get()) || fsync(fileno(keyOut.get())) ||
        fsync(fileno(out.get())))
        throw std::runtime_error("cannot make a certificate in " + certificate);
    // If it ends between these two, the new key lies beside the old certificate. ReadPair sees
    // that they don't match, and the next start makes both again.
    std::filesystem::rename(keyFile + ".new", keyFile);    // whole, or not at all
    std::filesystem::rename(certificate + ".new", certificate);
}

/// Empty when it is missing or torn. One that can't be read just now may be whole, and guests know it.
template <auto Read> static auto* ReadPem(const string& file) {
    File in(fopen(file.c_str(), "r"));
    // errno is looked at right after fopen, before another call can change it.
    const bool isMissing = !in && errno == ENOENT;
    auto* read = in ? Read(in.get(), nullptr, nullptr, nullptr) : nullptr;
    if (!isMissing && (!in || ferror(in.get()))) throw std::runtime_error("cannot read " + file);
    return read;
}

/// None unless both are whole and belong together: a power cut may leave half of them, and would close this door for good.
static Certificate ReadPair(const string& certificate, const string& keyFile) {
    Certificate paper(ReadPem<PEM_read_X509>(certificate));
    Key key(ReadPem<PEM_read_PrivateKey>(keyFile));
    return paper && key && X509_check_private_key(paper.get(), key.get()) ? std::move(paper) : nullptr;
}

Lan::Lan(const string& folder) : certificate(folder + "/certificate.pem"), key(folder + "/certificate.key") {
    auto paper = ReadPair(certificate, key);
    if (!paper) {
        Make(certificate, key);
        paper = ReadPair(certificate, key);
    }
    // Given a null pointer, i2d_X509 allocates the bytes itself, so they are freed below. The
    // digest is over this binary form, not over the PEM text.
    unsigned char* bytes = nullptr;
    int size = paper ? i2d_X509(paper.get(), &bytes) : 0;
    if (size <= 0) throw std::runtime_error("cannot read " + certificate);
    fingerprint = Secrets::Digest(string(reinterpret_cast<char*>(bytes), size_t(size)));
    OPENSSL_free(bytes);
}

/// The networks that lead out of the house. Those of virtual machines don't.
static set<string> LeadingOut() {
    set<string> found;
    std::ifstream routes("/proc/net/route");
    for (string line, name, target; std::getline(routes, line);)
        if (std::istringstream(line) >> name >> target && target == "00000000") found.insert(name);
    return found;
}

// A running network with a way out wins at once; otherwise the first running one serves, unless
// leadsOut is set. With a bridge listed before the cable, the bridge's address is found first and
// the cable's replaces it. With a VPN alone, its address is given, but OnlyHere when leadsOut is
// set.
string Lan::Address(bool leadsOut) {
    ifaddrs* all = nullptr;
    if (getifaddrs(&all)) return OnlyHere;
    auto leadingOut = LeadingOut();
    string found = OnlyHere;
    for (auto* one = all; one; one = one->ifa_next) {
        if (!one->ifa_addr || one->ifa_addr->sa_family != AF_INET || (one->ifa_flags & IFF_LOOPBACK) ||
            !(one->ifa_flags & IFF_RUNNING))    // without a cable, or a bridge that nobody uses
            continue;
        char text[INET_ADDRSTRLEN];
        inet_ntop(AF_INET, &reinterpret_cast<sockaddr_in*>(one->ifa_addr)->sin_addr, text, sizeof text);
        bool isHome = leadingOut.contains(one->ifa_name) && !(one->ifa_flags & IFF_POINTOPOINT);    // as a VPN is
        if (isHome || (found == OnlyHere && !leadsOut)) found = text;
        if (isHome) break;
    }
    freeifaddrs(all);
    return found;
}

string Lan::JoinCode(int port, const json::object& keys) const {
    // A copy, in which url and certificate replace entries of the same name.
    json::object code = keys;
    code["url"] = "https://" + Address() + ":" + std::to_string(port);
    code["certificate"] = fingerprint;
    return Secrets::Base64(json::serialize(code));
}
