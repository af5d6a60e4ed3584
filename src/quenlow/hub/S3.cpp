#include "hub/S3.h"

#include "engine/Scene.h"
#include "files/Error.h"
#include "hub/HubScript.h"

#include <QFile>
#include <QJsonDocument>

#include <algorithm>
#include <deque>

namespace Quenlow {

namespace {

const QString Script = QStringLiteral("/utils/s3.php");

/// Calls back once: with the first error, or at the end without one.
S3::ResultDelegate Once(S3::SuccessDelegate result) {
    return [result, told = false](const S3ObjectRequest& request, const QString& text, const QString& error) mutable {
        if (told || !text.isEmpty())
            return;
        told = true;
        result(request, error);
    };
}

/// The objects whose description is still to be asked for; the first one's is on its way.
struct MetadataRequests {
    struct Waiting {
        S3ObjectRequest request;
        S3::GetObjectMetadataDelegate result;
    };

    std::deque<Waiting> queue;
};

Engine::Routine AskInTurn() {
    std::deque<MetadataRequests::Waiting>& queue = Engine::Scene::State<MetadataRequests>().queue;
    while (!queue.empty()) {
        const S3::Handle asking = S3::GetObjectMetadata(queue.front().request, queue.front().result);
        co_await Engine::Finish(asking);
        queue.pop_front();
    }
}

Engine::Routine Download(Ref<Engine::HttpRequest> source, S3ObjectRequest request, S3::GetObjectDelegate result,
                         int maxChunk) {
    using Outcome = Engine::HttpRequest::Outcome;
    source->AllowAnyLength();
    qint64 downloaded = 0;
    bool isWhole = false;
    while (source->State() == Outcome::Running) {
        co_await Engine::News(source);
        const qint64 length = source->AnnouncedLength();
        for (QByteArray chunk; !(chunk = source->Take(maxChunk)).isEmpty();) {
            // A page about an error is no part of the object.
            if (!source->IsAnswered())
                continue;
            downloaded += chunk.size();
            isWhole = length > 0 && downloaded >= length;
            const int percentage = length < 1 ? 0 : int(std::min<qint64>(99, downloaded * 100 / length));
            result(request, chunk, isWhole ? 100 : percentage);
        }
    }
    if (isWhole)
        co_return;
    // What the store tells about an error may hold the key of an address.
    if (source->State() != Outcome::Success)
        Error::WriteLine(HubScript::Failure(*source, {}, HubScript::ErrorText::Reason));
    result(request, {}, source->State() == Outcome::Success ? 100 : -1);
}

Engine::Routine DownloadFromAddress(S3ObjectRequest request, S3::GetObjectDelegate result) {
    const Engine::HttpForm form = HubScript::Function("GetObject", HubJson::Write(request));
    const HubText address = co_await HubAnswer(Script, form);
    if (address.Failed()) {
        Error::WriteLine(address.error);
        result(request, {}, -1);
        co_return;
    }
    const Ref<Engine::HttpRequest> source = Make<Engine::HttpRequest>(QUrl(address.text.trimmed()));
    const S3::Handle downloading = Engine::Scene::RunRoutine(Download(source, request, result, 0));
    co_await Engine::FinishTogether(downloading);
}

/// Through the script, which answers with the object itself.
template <class Request>
Engine::Routine DownloadThroughHub(const QString& function, const Request& request, S3::GetObjectDelegate result,
                                   int maxChunk) {
    const Engine::HttpForm form = HubScript::Function(function, HubJson::Write(request));
    return Download(Make<Engine::HttpRequest>(HubScript::Url(Script), form), request, std::move(result), maxChunk);
}

Engine::HttpForm PartForm(const S3PutObjectPartRequest& request, const QByteArray& data) {
    Engine::HttpForm form = HubScript::Function("UploadPart", HubJson::Write(request));
    form.fileField = "datafile";
    form.file = data;
    return form;
}

Engine::HttpForm CompleteForm(const S3PutObjectPartRequest& request, const MultipartUpload& parts) {
    S3CompleteMultipartUploadRequest complete;
    complete.Bucket = request.Bucket;
    complete.Key = request.Key;
    complete.UploadId = request.UploadId;
    complete.MultipartUpload = parts;
    return HubScript::Function("CompleteMultipartUpload", HubJson::Write(complete));
}

Engine::HttpForm AbortForm(const S3PutObjectPartRequest& request) {
    S3PutObjectPartRequest abort;
    abort.Bucket = request.Bucket;
    abort.Key = request.Key;
    abort.UploadId = request.UploadId;
    return HubScript::Function("AbortMultipartUpload", HubJson::Write(abort));
}

}

S3::Handle S3::Start(Engine::Routine routine) {
    return Engine::Scene::RunRoutine(std::move(routine));
}

void S3::Cancel(Engine::RunningRoutine* handle) {
    if (handle)
        handle->Stop();
}

Engine::Routine S3::Ask(const QString& function, const QJsonValue& request, const S3ObjectRequest& object,
                        ResultDelegate result) {
    const Engine::HttpForm form = HubScript::Function(function, request);
    const auto tell = [object, result](const QString& text, const QString& error) { result(object, text, error); };
    return function.startsWith("GetObject") ? HubScript::Text(Script, form, tell)
                                            : HubScript::Lines(Script, form, tell);
}

Engine::Routine S3::ListObjectsEnumerator(const QString& bucket, ListObjectsDelegate result) {
    const auto tell = [bucket, result](const S3ObjectRequest&, const QString& line, const QString& error) {
        if (!error.isEmpty())
            return Error::WriteLine(error);
        if (line.isEmpty())
            return result(nullptr);
        S3Object object = HubJson::To<S3Object>(QJsonDocument::fromJson(line.toUtf8()).object());
        object.Bucket = bucket;
        if (!object.Key.isEmpty())
            result(&object);
    };
    return FunctionEnumerator("ListObjects", S3Request{bucket}, tell);
}

S3::Handle S3::ListObjects(const QString& bucket, ListObjectsDelegate result) {
    return Start(ListObjectsEnumerator(bucket, std::move(result)));
}

S3::Handle S3::GetObjectUrl(const S3ObjectRequest& request, ResultDelegate result) {
    return Function("GetObject", request, std::move(result));
}

S3::Handle S3::GetObjectTagging(const S3ObjectRequest& request, GetObjectTaggingDelegate result) {
    return Function("GetObjectTagging", request, [result](const S3ObjectRequest& asked, const QString& text, auto&) {
        const QJsonDocument json = QJsonDocument::fromJson(text.toUtf8());
        const std::vector<S3Tag> tags = HubJson::To<std::vector<S3Tag>>(json.array());
        result(asked, json.isArray() ? &tags : nullptr);
    });
}

S3::Handle S3::PutObjectTagging(const S3ObjectTagRequest& request, SuccessDelegate result) {
    return Function("PutObjectTagging", request, Once(std::move(result)));
}

S3::Handle S3::PutObjectString(const S3PutObjectStringRequest& request, SuccessDelegate result) {
    return Function("PutObject", request, Once(std::move(result)));
}

S3::Handle S3::DeleteObject(const S3ObjectRequest& request, SuccessDelegate result) {
    return Function("DeleteObject", request, Once(std::move(result)));
}

S3::Handle S3::GetObjectMetadata(const S3ObjectRequest& request, GetObjectMetadataDelegate result) {
    const auto tell = [result, told = false](const S3ObjectRequest& asked, const QString& line,
                                             const QString& error) mutable {
        if (std::exchange(told, true))
            return;
        const S3Object object = HubJson::To<S3Object>(QJsonDocument::fromJson(line.toUtf8()).object());
        result(asked, line.isEmpty() ? nullptr : &object, error);
    };
    return Function("HeadObject", request, tell);
}

void S3::EnqueueMetadataRequest(const S3ObjectRequest& request, GetObjectMetadataDelegate result) {
    std::deque<MetadataRequests::Waiting>& queue = Engine::Scene::State<MetadataRequests>().queue;
    queue.push_back({request, std::move(result)});
    if (queue.size() == 1)
        Start(AskInTurn());
}

S3::Handle S3::GetObject(const S3ObjectRequest& request, GetObjectDelegate result) {
    return Start(DownloadFromAddress(request, std::move(result)));
}

Engine::Routine S3::GetObjectEnumerator(const S3ObjectRequest& request, GetObjectDelegate result, int maxChunk) {
    return DownloadThroughHub("GetObject2", request, std::move(result), maxChunk);
}

S3::Handle S3::GetObjectPartial(const S3ObjectRequest& request, qint64 offset, qint64 numBytes,
                                GetObjectDelegate result, int maxChunk) {
    const QString range = QStringLiteral("bytes=%1-%2").arg(offset).arg(offset + numBytes - 1);
    return Start(
        DownloadThroughHub("GetObject-Partial", S3PartialObjectRequest{request, range}, std::move(result), maxChunk));
}

S3::Handle S3::Upload(const S3PutObjectPartRequest& request, const QString& filename, UploadDelegate result) {
    if (QFile::exists(filename))
        return Start(UploadEnumerator(request, filename, PartSize, std::move(result)));
    result(request, -1);
    return nullptr;
}

Engine::Routine S3::UploadEnumerator(S3PutObjectPartRequest request, QString filename, int partSize,
                                     UploadDelegate result) {
    const Engine::HttpForm create = HubScript::Function("CreateMultipartUpload", HubJson::Write(request));
    const HubText created = co_await HubAnswer(Script, create);
    request.UploadId = created.text;
    if (request.UploadId.isEmpty()) {
        Error::WriteLine(created.Failed() ? created.error : QStringLiteral("UploadId is null!"));
        result(request, -1);
        co_return;
    }
    result(request, 0);

    QFile file(filename);
    MultipartUpload parts;
    request.PartNumber = 0;
    QString error = file.open(QFile::ReadOnly) ? QString() : file.errorString();
    while (error.isEmpty() && !file.atEnd()) {
        const QByteArray data = file.read(partSize);
        if (data.isEmpty()) {
            error = file.errorString();
            break;
        }
        if (++request.PartNumber > 1)
            request.Tagging.reset();
        const Engine::HttpForm form = PartForm(request, data);
        const HubText stored = co_await HubAnswer(Script, form);
        error = stored.error;
        if (stored.Failed())
            break;
        parts.Parts.push_back({request.PartNumber, stored.text});
        result(request, int(std::min<qint64>(99, file.pos() * 100 / std::max<qint64>(1, file.size()))));
    }
    if (error.isEmpty()) {
        const Engine::HttpForm complete = CompleteForm(request, parts);
        const HubText completed = co_await HubAnswer(Script, complete);
        error = completed.error;
    }
    if (!error.isEmpty()) {
        Error::WriteLine(error + ' ' + HubJson::Text(HubJson::Write(request)));
        const Engine::HttpForm abort = AbortForm(request);
        const HubText aborted = co_await HubAnswer(Script, abort);
        if (aborted.Failed())
            Error::WriteLine(aborted.error);
    }
    result(request, error.isEmpty() ? 100 : -1);
}

}
