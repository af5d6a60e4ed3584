#pragma once

#include "engine/Routine.h"
#include "hub/HubFields.h"

#include <concepts>
#include <functional>

namespace Quenlow {

// What is asked of the store of files, and what it answers.

struct S3Tag {
    QString Key, Value;
    HUB_FIELDS(Key, Value)
};

struct S3TagSet {
    std::vector<S3Tag> TagSet;
    HUB_FIELDS(TagSet)
};

struct S3Request {
    QString Bucket;
    HUB_FIELDS(Bucket)
};

struct S3ObjectRequest : S3Request {
    QString Key;
    HUB_FIELDS(Bucket, Key)
};

struct S3PartialObjectRequest : S3ObjectRequest {
    QString Range;
    HUB_FIELDS(Bucket, Key, Range)
};

struct S3ObjectTagRequest : S3ObjectRequest {
    std::optional<S3TagSet> Tagging;
    HUB_FIELDS(Bucket, Key, Tagging)
};

struct S3PutObjectStringRequest : S3ObjectTagRequest {
    QString Body;
    HUB_FIELDS(Bucket, Key, Body, Tagging)
};

struct S3PutObjectPartRequest : S3PutObjectStringRequest {
    int PartNumber = 0;
    QString UploadId;
    HUB_FIELDS(Bucket, Key, Body, Tagging, PartNumber, UploadId)
};

struct S3MultipartUploadPart {
    int PartNumber = 0;
    QString ETag;
    HUB_FIELDS(PartNumber, ETag)
};

struct MultipartUpload {
    std::vector<S3MultipartUploadPart> Parts;
    HUB_FIELDS(Parts)
};

struct S3CompleteMultipartUploadRequest : S3ObjectRequest {
    QString UploadId;
    Quenlow::MultipartUpload MultipartUpload;
    HUB_FIELDS(Bucket, Key, UploadId, MultipartUpload)
};

struct S3Object;

/// The hub's store of files: update packages and the students' pictures. Operations start on the window and call back
/// from there, once unless they say otherwise. What ends in Enumerator is for a routine that runs it itself.
class S3 {
public:
    using Handle = Ref<Engine::RunningRoutine>;
    /// For each line of the answer, be it an error or not, then once with neither. An answer that is one text, as for
    /// all functions that begin with "GetObject", comes in one call; so does the reason why there is no answer.
    using ResultDelegate =
        std::function<void(const S3ObjectRequest& request, const QString& result, const QString& error)>;
    /// Each object, then null. Of a listing that fails only the error log tells.
    using ListObjectsDelegate = std::function<void(const S3Object* object)>;
    using SuccessDelegate = std::function<void(const S3ObjectRequest& request, const QString& error)>;
    /// Null after a failure.
    using GetObjectTaggingDelegate =
        std::function<void(const S3ObjectRequest& request, const std::vector<S3Tag>* tagging)>;
    /// Null after a failure, or when there is no such object.
    using GetObjectMetadataDelegate =
        std::function<void(const S3ObjectRequest& request, const S3Object* result, const QString& error)>;
    /// Each piece with how much of the object has come, in percent: 100 with the last piece or after it, and once -1
    /// when it doesn't come whole.
    using GetObjectDelegate =
        std::function<void(const S3ObjectRequest& request, const QByteArray& data, int percentage)>;
    /// 0 when the upload has begun, 100 when the file is stored, -1 once when it isn't.
    using UploadDelegate = std::function<void(const S3PutObjectPartRequest& request, int percentage)>;

    static constexpr int PartSize = 5 * 1024 * 1024;

    /// Anything that the store can do, by its name.
    template <std::derived_from<S3Request> Request>
    static Engine::Routine FunctionEnumerator(const QString& function, const Request& request, ResultDelegate result) {
        S3ObjectRequest object;
        if constexpr (std::derived_from<Request, S3ObjectRequest>)
            object = request;
        return Ask(function, HubJson::Write(request), object, std::move(result));
    }
    template <std::derived_from<S3Request> Request>
    static Handle Function(const QString& function, const Request& request, ResultDelegate result) {
        return Start(FunctionEnumerator(function, request, std::move(result)));
    }
    static void Cancel(Engine::RunningRoutine* handle);

    static Handle ListObjects(const QString& bucket, ListObjectsDelegate result);
    static Engine::Routine ListObjectsEnumerator(const QString& bucket, ListObjectsDelegate result);
    /// An address from which the object can be fetched for a while.
    static Handle GetObjectUrl(const S3ObjectRequest& request, ResultDelegate result);
    static Handle GetObjectTagging(const S3ObjectRequest& request, GetObjectTaggingDelegate result);
    static Handle PutObjectTagging(const S3ObjectTagRequest& request, SuccessDelegate result);
    static Handle PutObjectString(const S3PutObjectStringRequest& request, SuccessDelegate result);
    static Handle DeleteObject(const S3ObjectRequest& request, SuccessDelegate result);
    static Handle GetObjectMetadata(const S3ObjectRequest& request, GetObjectMetadataDelegate result);
    /// The same, but one request after the other.
    static void EnqueueMetadataRequest(const S3ObjectRequest& request, GetObjectMetadataDelegate result);

    /// Fetches an object from the address that the hub gives for it.
    static Handle GetObject(const S3ObjectRequest& request, GetObjectDelegate result);
    /// Fetches it through the hub, in pieces of at most `maxChunk` bytes when that is above 0.
    static Engine::Routine GetObjectEnumerator(const S3ObjectRequest& request, GetObjectDelegate result, int maxChunk);
    static Handle GetObjectPartial(const S3ObjectRequest& request, qint64 offset, qint64 numBytes,
                                   GetObjectDelegate result, int maxChunk);

    /// Null when there is no such file.
    static Handle Upload(const S3PutObjectPartRequest& request, const QString& filename, UploadDelegate result);
    /// In parts of so many bytes.
    static Engine::Routine UploadEnumerator(S3PutObjectPartRequest request, QString filename, int partSize,
                                            UploadDelegate result);

private:
    static Handle Start(Engine::Routine routine);
    static Engine::Routine Ask(const QString& function, const QJsonValue& request, const S3ObjectRequest& object,
                               ResultDelegate result);
};

/// One stored file.
struct S3Object {
    QString Key;
    QDateTime LastModified;
    QString ETag, StorageClass;
    qint64 Size = 0;
    QString Bucket;
    HUB_FIELDS(Key, LastModified, ETag, StorageClass, Size)

    S3::Handle GetFile(S3::GetObjectDelegate result) const { return S3::GetObject({{Bucket}, Key}, std::move(result)); }
};

}
