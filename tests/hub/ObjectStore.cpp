/*
 * Stores objects as files, at a path made from the encoded bucket and key, and answers forms that
 * name a function on them. Run picks the function; reading goes through Get and writing through
 * Put, so both agree on paths and errors. Tags and unfinished uploads live in memory only, while
 * the files stay in the folder. An upload in parts starts with an id, gathers its parts under that
 * id, and becomes a file when Complete joins them.
 */
#include "hub/ObjectStore.h"

#include <QCryptographicHash>
#include <QDateTime>
#include <QDir>
#include <QJsonDocument>
#include <QLocale>
#include <QUrl>

#include <stdexcept>

namespace HubServer {

namespace {

// Encodes slashes and dots too: "a/b.png" becomes "a%2Fb%2Epng". So each key is a single file in
// its bucket's folder, ".." can't act as a path, and a key with a leading dot isn't a hidden file,
// which List would miss.
QString FileName(const QString& name) {
    return QUrl::toPercentEncoding(name, {}, ".");
}

QString NameOf(const QString& fileName) {
    return QUrl::fromPercentEncoding(fileName.toLatin1());
}

// The quotes are part of the tag. Complete compares with them, so a client has to send a part's
// tag back just as it got it.
QByteArray ETag(const QByteArray& content) {
    return '"' + QCryptographicHash::hash(content, QCryptographicHash::Md5).toHex() + '"';
}

QByteArray Line(const QJsonObject& row) {
    return QJsonDocument(row).toJson(QJsonDocument::Compact) + '\n';
}

/// The bytes that a range such as "bytes=0-99" names.
QByteArray Cut(const QByteArray& content, const QString& range) {
    const QString ends = range.section('=', 1);
    // Both ends are included: "bytes=0-99" gives first 0 and last 99, hence 99 - 0 + 1 = 100
    // bytes.
    const qint64 first = ends.section('-', 0, 0).toLongLong(), last = ends.section('-', 1).toLongLong();
    return content.mid(first, last - first + 1);
}

}

QString ObjectStore::PathOf(const QString& bucket, const QString& key) const {
    return _folder + '/' + FileName(bucket) + '/' + FileName(key);
}

void ObjectStore::Put(const QString& bucket, const QString& key, const QByteArray& content, const QJsonValue& tagSet) {
    QFile file(PathOf(bucket, key));
    // Opening a file doesn't create its folder, so the first object of a bucket needs this.
    QDir().mkpath(QFileInfo(file).path());
    if (!file.open(QFile::WriteOnly) || file.write(content) != content.size())
        throw std::runtime_error("InternalError: " + file.errorString().toStdString());
    // Replaces the tags of an earlier object under this key, with none if no tags are given.
    _tags[file.fileName()] = tagSet.toArray();
}

QByteArray ObjectStore::Get(const QString& bucket, const QString& key) const {
    QFile file(PathOf(bucket, key));
    if (!file.open(QFile::ReadOnly))
        throw std::runtime_error("NoSuchKey: The specified key does not exist.");
    return file.readAll();
}

Reply ObjectStore::Download(const QString& path) const {
    try {
        // Needs the path still encoded and splits before it decodes: "/objects/pics/a%2Fb%2Epng"
        // is key "a/b.png" in "pics". Decoded first, the key would break at its slash.
        return {Get(NameOf(path.section('/', -2, -2)), NameOf(path.section('/', -1)))};
    } catch (const std::runtime_error& error) {
        return {error.what(), 404};
    }
}

QByteArray ObjectStore::List(const QString& bucket) const {
    QByteArray lines;
    // The order is that of the encoded names. A bucket without a folder gives an empty list.
    for (const QFileInfo& file : QDir(_folder + '/' + FileName(bucket)).entryInfoList(QDir::Files, QDir::Name))
        lines += Line({{"Key", NameOf(file.fileName())},
                       {"LastModified", file.lastModified().toUTC().toString(Qt::ISODate)},
                       {"ETag", QString(ETag(Get(bucket, NameOf(file.fileName()))))},
                       {"Size", file.size()},
                       {"StorageClass", "STANDARD"}});
    return lines;
}

QByteArray ObjectStore::Head(const QString& bucket, const QString& key) const {
    const QByteArray content = Get(bucket, key);
    const QDateTime modified = QFileInfo(PathOf(bucket, key)).lastModified().toUTC();
    // The C locale keeps the names of days and months English on any system, and "GMT" holds
    // because the time was turned into UTC.
    return Line({{"content-length", QString::number(content.size())},
                 {"last-modified", QLocale::c().toString(modified, "ddd, dd MMM yyyy hh:mm:ss 'GMT'")},
                 {"ETag", QString(ETag(content))}});
}

// The reference stays valid until the upload is erased.
ObjectStore::Upload& ObjectStore::UploadOf(const QJsonObject& request) {
    const auto upload = _uploads.find(request["UploadId"].toString());
    if (upload == _uploads.end())
        throw std::runtime_error("NoSuchUpload: The specified upload does not exist.");
    return upload->second;
}

void ObjectStore::Complete(const QJsonObject& request) {
    Upload& upload = UploadOf(request);
    const QJsonArray parts = request["MultipartUpload"]["Parts"].toArray();
    if (parts.isEmpty())
        throw std::runtime_error("MalformedXML: You must specify at least one part.");
    QByteArray content;
    for (const QJsonValue part : parts) {
        // Parts are joined in the order of the request, not of their numbers. An unknown number
        // gives empty bytes, which the tag check turns down when the tag belongs to real content.
        const QByteArray& bytes = upload.parts[part["PartNumber"].toInt()];
        if (part["ETag"].toString() != ETag(bytes))
            throw std::runtime_error("InvalidPart: One or more of the specified parts could not be found.");
        content += bytes;
    }
    // Writes before it forgets the upload, whose tags it still uses. If writing fails, the upload
    // remains and can be completed again.
    Put(request["Bucket"].toString(), request["Key"].toString(), content, upload.tagSet);
    _uploads.erase(request["UploadId"].toString());
}

Reply ObjectStore::Run(const Request& form, const QString& hubAddress) {
    const QByteArray function = form["Function"];
    const QJsonObject request = QJsonDocument::fromJson(form["Request"]).object();
    const QString bucket = request["Bucket"].toString(), key = request["Key"].toString();
    const QJsonValue tagSet = request["Tagging"]["TagSet"];

    if (function == "ListObjects")
        return {List(bucket)};
    if (function == "HeadObject")
        return {Head(bucket, key)};
    // Gives an address instead of the content; fetching that address leads to Download.
    if (function == "GetObject")
        return {(hubAddress + "/objects/" + FileName(bucket) + '/' + FileName(key)).toUtf8()};
    if (function == "GetObject2")
        return {Get(bucket, key)};
    if (function == "GetObject-Partial")
        return {Cut(Get(bucket, key), request["Range"].toString())};
    if (function == "GetObjectTagging")
        return {QJsonDocument(_tags[PathOf(bucket, key)]).toJson(QJsonDocument::Compact)};

    if (function == "PutObject")
        Put(bucket, key, request["Body"].toString().toUtf8(), tagSet);
    else if (function == "PutObjectTagging")
        _tags[PathOf(bucket, key)] = tagSet.toArray();
    else if (function == "DeleteObject")
        QFile::remove(PathOf(bucket, key));
    else if (function == "CreateMultipartUpload") {
        // The count only grows, so an id isn't used twice, even after an upload was aborted.
        const QString id = "upload-" + QString::number(++_uploadCount);
        _uploads[id] = {tagSet, {}};
        return {id.toUtf8()};
    } else if (function == "UploadPart") {
        // The bytes come in a form field of their own, outside the JSON. A part sent again
        // replaces the earlier one.
        UploadOf(request).parts[request["PartNumber"].toInt()] = form["datafile"];
        return {ETag(form["datafile"])};
    } else if (function == "CompleteMultipartUpload")
        Complete(request);
    else if (function == "AbortMultipartUpload")
        _uploads.erase(request["UploadId"].toString());
    else
        throw std::runtime_error("Unknown function " + function.toStdString());
    return {};
}

}
