#pragma once

// What whoever ships the program may set when it is built, as in -DCMAKE_CXX_FLAGS='-DKOPARI_PASS_PHRASE="..."'.

/// Stored passwords are encrypted with these two. Change them only before the first student uses the program: nothing
/// that is stored on a device or the hub can be read with another pair. 36 characters and 13 bytes. Everybody knows the
/// public pass phrase, so a program with a hub needs one of its own.
#define KOPARI_PUBLIC_PASS_PHRASE "mCTWqfcDeCmC0Xeal5NcclpZcfySGHqjYE2q"
#ifndef KOPARI_PASS_PHRASE
#define KOPARI_PASS_PHRASE KOPARI_PUBLIC_PASS_PHRASE
#endif
#ifndef KOPARI_SALT
#define KOPARI_SALT "\x0d\xfe\x82\x8c\x4e\x61\xa8\x6f\x45\x26\xd1\x42\xff"
#endif

/// Opens the teacher's lock on every device that has no account on the hub, in small or capital letters. Empty for
/// none.
#ifndef KOPARI_MASTER_PASSWORD
#define KOPARI_MASTER_PASSWORD ""
#endif

/// Where the teacher can mail the error log to. Without an address the options don't offer it, and the log stays on the
/// device.
#ifndef KOPARI_ERROR_LOG_ADDRESS
#define KOPARI_ERROR_LOG_ADDRESS ""
#endif

/// Where schools have their accounts, such as "https://hub.example.org". Without an address the program has no hub. The
/// environment variable KOPARI_HUB holds over it.
#ifndef KOPARI_HUB
#define KOPARI_HUB ""
#endif

/// Sent along when the program asks the hub for the device's own network address.
#ifndef KOPARI_HUB_SECURITY
#define KOPARI_HUB_SECURITY "none"
#endif

/// Accounts with an e-mail address that ends so needn't confirm it: "@school.example.org", in small letters, with
/// commas in between.
#ifndef KOPARI_VERIFIED_DOMAINS
#define KOPARI_VERIFIED_DOMAINS ""
#endif

/// The maker's web site, which passes error reports on by mail. Empty for none; the environment variable of that name
/// holds over it, too.
#ifndef KOPARI_WEB_SITE
#define KOPARI_WEB_SITE ""
#endif

/// What stands before and behind the version in the names of this program's packages on the hub, as in
/// "kopari-1.2.deb". Empty for a program that isn't updated from there.
#ifndef KOPARI_UPDATE_PREFIX
#define KOPARI_UPDATE_PREFIX ""
#endif
#ifndef KOPARI_UPDATE_EXTENSION
#define KOPARI_UPDATE_EXTENSION ""
#endif

/// The public half of the Ed25519 key with which the packages are signed: 32 bytes in Base64. Without it none is
/// opened. A package has its signature in its tag "signature". It covers the name, too, and is made with
///     (echo PACKAGE; cat PACKAGE) > SIGNED; openssl pkeyutl -sign -rawin -inkey KEY -in SIGNED | base64 -w0
/// A tag "notes" may tell what is new.
#ifndef KOPARI_UPDATE_KEY
#define KOPARI_UPDATE_KEY ""
#endif

/// The service that finds pictures on the web, and two keys for it: when one fails, the next search takes the other.
/// The environment variables of these names hold over them.
#ifndef KOPARI_IMAGE_SEARCH
#define KOPARI_IMAGE_SEARCH ""
#endif
#ifndef KOPARI_IMAGE_SEARCH_KEY_1
#define KOPARI_IMAGE_SEARCH_KEY_1 ""
#endif
#ifndef KOPARI_IMAGE_SEARCH_KEY_2
#define KOPARI_IMAGE_SEARCH_KEY_2 ""
#endif
