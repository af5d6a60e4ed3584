#include "users/EncryptedPreference.h"

#include "files/Error.h"
#include "files/XmlUtils.h"
#include "users/BasePreferences.h"
#include "users/Deployment.h"

#include <QStringConverter>

#include <openssl/evp.h>

#include <stdexcept>

namespace Quenlow {

namespace {

constexpr int BlockSize = 16;

/// AES with a key of 256 bits, chained blocks and a padded last one; key and first block come from pass phrase and
/// salt.
QByteArray Aes(const QByteArray& input, const QString& passPhrase, bool encrypt) {
    const QByteArray password = passPhrase.toUtf8();
    const QByteArray salt = QByteArray::fromRawData(KOPARI_SALT, sizeof KOPARI_SALT - 1);
    unsigned char secret[32 + BlockSize];
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);

    QByteArray output(input.size() + BlockSize, '\0');
    const auto bytes = [](const QByteArray& array) { return reinterpret_cast<const unsigned char*>(array.data()); };
    unsigned char* const out = reinterpret_cast<unsigned char*>(output.data());
    int length = 0, rest = 0;
    if (!PKCS5_PBKDF2_HMAC(password.data(), int(password.size()), bytes(salt), int(salt.size()), 1000, EVP_sha1(),
                           sizeof secret, secret) ||
        !EVP_CipherInit_ex(cipher.get(), EVP_aes_256_cbc(), nullptr, secret, secret + 32, encrypt) ||
        !EVP_CipherUpdate(cipher.get(), out, &length, bytes(input), int(input.size())) ||
        !EVP_CipherFinal_ex(cipher.get(), out + length, &rest))
        throw std::runtime_error("The text can't be decrypted");
    return output.first(length + rest);
}

}

QString EncryptedPreference::PrefValue() const {
    const Ref<BasePreferences> file = File();
    const pugi::xml_node element = file ? file->GetElement(Category(), Key()) : pugi::xml_node();
    const QString type = XmlUtils::GetAttribute(element, "Type"), value = XmlUtils::GetAttribute(element, "Value");
    if (type == "string" && value.isEmpty())
        return value;
    if (type == "encrypted")
        return Decrypted(value);
    // Older files hold plain text; it doesn't stay so.
    const QString plain = type == "string" ? value : DefaultValue();
    if (file)
        Store(plain);
    return plain;
}

QString EncryptedPreference::SavedPrefValue() const {
    const Ref<BasePreferences> file = File();
    return file ? Decrypted(file->GetSavedValue(Category(), Key(), "encrypted", "", false)) : DefaultValue();
}

QString EncryptedPreference::Decrypted(const QString& stored) const {
    if (stored.isEmpty())
        return "";
    try {
        return DecryptString(stored);
    } catch (const std::exception& e) {
        Error::WriteLine("EncryptedPreference can't read " + Key(), e);
        return DefaultValue();
    }
}

void EncryptedPreference::Store(const QString& text) const {
    const Ref<BasePreferences> file = File();
    if (!file)
        return;
    if (text.isEmpty())
        file->SetValue(Category(), Key(), "string", text);
    else
        file->SetValue(Category(), Key(), "encrypted", EncryptString(text));
}

QString EncryptedPreference::ProgramsPassPhrase() {
    return KOPARI_PASS_PHRASE;
}

QString EncryptedPreference::EncryptString(const QString& text, const QString& passPhrase) {
    QStringEncoder utf16(QStringConverter::Utf16LE);
    const QByteArray plain = utf16.encode(text);
    return QString::fromLatin1(Aes(plain, passPhrase, true).toBase64());
}

QString EncryptedPreference::DecryptString(const QString& text, const QString& passPhrase) {
    // On its way through a web form a plus sign becomes a blank.
    const QByteArray base64 = QString(text).replace(' ', '+').toLatin1();
    const auto cipher = QByteArray::fromBase64Encoding(base64, QByteArray::AbortOnBase64DecodingErrors);
    if (!cipher || cipher.decoded.isEmpty())
        throw std::runtime_error("The text isn't encrypted");
    QStringDecoder utf16(QStringConverter::Utf16LE, QStringConverter::Flag::Stateless);
    return utf16.decode(Aes(cipher.decoded, passPhrase, false));
}

}
