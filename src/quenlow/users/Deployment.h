#pragma once

// What whoever ships the program may set when it is built, as in -DCMAKE_CXX_FLAGS='-DKOPARI_PASS_PHRASE="..."'.

/// Stored passwords are encrypted with these two. Change them only before the first student uses the program: nothing
/// that is stored on a device or the hub can be read with another pair. 36 characters and 13 bytes.
#ifndef KOPARI_PASS_PHRASE
#define KOPARI_PASS_PHRASE "mCTWqfcDeCmC0Xeal5NcclpZcfySGHqjYE2q"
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
