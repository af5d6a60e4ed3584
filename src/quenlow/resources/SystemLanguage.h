/*
 * Holds the English wording of the program's dialogs in nested tables, one for students and one
 * for teachers, each tied to a language class by TranslatedBy. Texts gathers them, Translate
 * overwrites the wording of one language class from a document, and RemoveTranslation clears it
 * again. A document finds a text by the names of its tables and its member, so renaming either
 * cuts the text off from existing translations, whereas new English wording does not.
 */
#pragma once

#include "resources/TextTable.h"

namespace pugi {
// Declared only, which is enough for a reference parameter and keeps the XML library out of the
// files that include this one.
class xml_node;
}

namespace Quenlow {

/// What the program says in its own dialogs. Words in brackets are placeholders, letter case included: whoever shows
/// the text fills them in.
class SystemLanguage {
public:
    // Applies to texts directly in this class. The tables for students and teachers each declare
    // the same name again and so hide this one.
    static constexpr auto TranslatedBy = LanguageId::DoNotLocalize;

    TEXT(QuenlowCompany);

    /// For students.
    TABLE(User) {
        // Student texts have a language class of their own, so Translate can change them and leave
        // the teacher's dialogs alone, even if the document has elements for both.
        static constexpr auto TranslatedBy = LanguageId::UserLanguage;

        // Ok, Cancel, Yes and others occur again in the teacher table. They are separate texts,
        // User.Ok and Teacher.Ok in a document, because the two may have to appear in different
        // languages; merging them would break that.
        TEXT(Ok, "OK");
        TEXT(Cancel);
        TEXT(Yes);
        TEXT(No);
        TEXT(Done);
        TEXT(Print);
        TEXT(Results);
        // A document has to use the member name, User.UserText, and not the wording. The same goes
        // for TeacherText and UserText in the teacher table.
        TEXT(UserText, "User");
        TEXT(Guest);
        TEXT(RecordButton, "Record");
        TEXT(StopButton, "Stop");
        TEXT(PlayButton, "Play");
        TEXT(Loading, "Loading…");
        // One page has a text of its own because the noun changes: 1 gives this text, 3 put into
        // the next one gives 3 Pages. Whoever shows the count has to choose between them.
        TEXT(OnePage, "1 Page");
        TEXT(NPages, "{0} Pages");
        TEXT(Warning, "Warning!");
        TEXT(WorkNotSaved, "Your work can't be saved right now. Please tell your teacher.");
        TEXT(Male);
        TEXT(Female);
    };

    /// For teachers.
    TABLE(Teacher) {
        // HelpText below declares no TranslatedBy, so the name means this one there too, and help
        // lines change language together with the teacher's other texts.
        static constexpr auto TranslatedBy = LanguageId::SystemLanguage;

        // Hub, connection and picture search.
        TEXT(HubPrompt, "Hub:");
        // Unlike QuenlowCompany, this name lies in a table that is translated, so a document with
        // an element for it replaces it.
        TEXT(QuenlowHub);
        TEXT(QuenlowHubLogin, "Log in to your Quenlow Hub account");
        TEXT(EmailOrUsernamePrompt, "Email or Username:");
        TEXT(InternetConnectionRequired);
        TEXT(CannotConnectToInternet, "Cannot Connect to the Internet!");
        TEXT(Retry);
        TEXT(AttachingUsers, "Attaching Students…");
        TEXT(UploadingResults, "Uploading Results…");
        TEXT(UploadingUsageData, "Uploading Usage Data…");
        TEXT(Close);
        TEXT(UploadCurrentStudents, "Do you wish to upload current Students and their results?");
        // The compiler joins neighboring literals without adding anything. The space after "your"
        // has to stay, or the text would read "yourdevice!".
        TEXT(DeleteCurrentStudentsAreYouSure, "Are you sure? This will delete all current student data on your "
                                              "device!");
        TEXT(RememberMe, "Remember me");
        // Only the part outside the brackets may be translated. A wording that translates the word
        // inside them too would be shown with its brackets, since nobody fills in that name.
        TEXT(Version, "Version: [version]");
        TEXT(Wheelchair);
        TEXT(PhotoPicker, "Image Search (Photos)");
        TEXT(ImageWebSearch, "Image Search (Web)");
        TEXT(InternetError);
        TEXT(ProblemConnectingTo, "Problem connecting to [url].");
        // The capitals in ErrorCode belong to the placeholder, as they do in HubAccount below; a
        // translation that writes it in small letters no longer matches.
        TEXT(SearchResultError, "Bing search result error: [ErrorCode]");
        TEXT(Search);
        TEXT(ImageSelect);

        // Common buttons and gender prompts.
        TEXT(Ok, "OK");
        TEXT(Cancel);
        TEXT(Done);
        TEXT(Next);
        TEXT(Finish);
        TEXT(Skip);
        TEXT(Yes);
        TEXT(No);
        // Users and guests have separate questions because a guest has no name to fill in. The
        // next three texts follow the same split: the ones for guests have no placeholder.
        TEXT(GenderPromptForUser, "What gender is [user]?");
        TEXT(ThisUserMostResembles, "[user] most resembles…");
        TEXT(GenderPromptForGuest, "What gender is this user?");
        TEXT(ThisGuestMostResembles, "This user most resembles…");
        TEXT(Boy);
        TEXT(Girl);
        // The ellipsis is one character, not three dots, and lies outside ASCII, so the encoding
        // in which this file is saved matters. The same holds for the curly quotes and apostrophes
        // further down.
        TEXT(Loading, "Loading…");

        // Menus, options and logging in.
        TEXT(Set);
        TEXT(SortByDate, "Sort by date");
        TEXT(Options);
        TEXT(VirtualKeyboard);
        TEXT(OlderStudentInterface);
        TEXT(PasswordForHubUsername, "(for account [HubAccount])");
        TEXT(HubPasswordPrompt, "Hub Password:");
        // The line break is part of the wording, so a translation has to bring its own. XML reads
        // a raw line break inside an attribute as a space; in a value attribute it must be written
        // as a character reference.
        TEXT(AreYouSureYouWantToDisconnectHub, "Are you sure you want to disconnect from Quenlow Hub,\n"
                                               "local Hub data may be deleted?");
        TEXT(ResultsMayBeUnsent, "Some results may not have been sent to Quenlow Hub yet.\n"
                                 "Disconnect anyway?");
        TEXT(Disconnect);
        TEXT(Avatar);
        TEXT(GuestAvatar);
        TEXT(Help);
        TEXT(UserGuide);
        TEXT(File);
        TEXT(Quit);
        TEXT(ChooseIcon, "Choose User Icon");
        TEXT(ChoosePassword, "Choose User Password");
        // Despite its name this is the refusal to delete a user. The plain statement that somebody
        // is logged in is UserAlreadyLoggedIn.
        TEXT(UserLoggedIn, "This user is currently logged in and cannot be deleted.");
        TEXT(ChooseGender, "Choose User Gender");
        TEXT(AboutProgram, "About [program]");
        // For use when the name is known; LogOut is the same command without a placeholder.
        TEXT(LogOutUser, "Log out [user]");
        TEXT(LogOut, "Log out");
        TEXT(Exit);
        TEXT(WhatDoYouWantToDo, "What do you want to do?");
        TEXT(LogIn, "Log in");
        TEXT(EnterPassword);

        // Users, groups, tools, errors and confirmations.
        TEXT(TeacherText, "Teacher");
        TEXT(Group);
        TEXT(SavedGroups);
        TEXT(GroupLogin, "Small Group - Log in");
        TEXT(LoadGroup, "Load Small Group List");
        TEXT(SaveGroup, "Save Small Group List");
        TEXT(School);
        TEXT(Guest);
        // Parentheses are part of the wording and are shown as they stand, here as in "(all)" and
        // "(No users exist)". Placeholders have square brackets or braces.
        TEXT(GuestInList, "(guest)");
        TEXT(UserText, "User");
        TEXT(AddUser);
        // This apostrophe is the curly one, while UsersSettings and SResults have the straight
        // one. A search through the texts for one kind misses the other.
        TEXT(AddUsersAvatar, "Add [user]’s Avatar");
        TEXT(AddUsersIcon, "Add [user]’s Icon");
        TEXT(AddUserIcon, "Add User - Icon");
        TEXT(UserPrompt, "User:");
        TEXT(UsersPrompt, "Users:");
        TEXT(NamePrompt, "Name:");
        TEXT(PasswordPrompt, "Password:");
        TEXT(GenderPrompt, "Gender:");
        TEXT(TeacherPasswordPrompt, "Teacher Password:");
        TEXT(SelectGender, "Select Gender:");
        // The wording speaks of switching users, not of logging out, and leaves open what is
        // required; SecureLogoutHelp says that it is the teacher password.
        TEXT(SecureLogout, "Required to Switch Users");
        TEXT(Debug);
        TEXT(EditSvg, "Edit SVG");
        TEXT(ExtractSvg, "Extract SVG");
        TEXT(VerifyMp3s, "Verify Mp3 files");
        TEXT(EditTalkingText, "Edit TalkingText");
        TEXT(EditTalkingPhrases, "Edit TalkingPhrases");
        TEXT(InvalidPassword, "Invalid Password!");
        TEXT(InvalidUsername, "Invalid Username!");
        TEXT(UserAlreadyExists, "User already exists!");
        TEXT(InvalidGroupname, "Invalid Group Name!");
        TEXT(TeacherPasswordRemoved, "You will no longer be prompted for a password.");
        TEXT(Warning, "Warning!");
        TEXT(AreYouSureYouWantToQuit, "Are you sure you want to quit?");
        TEXT(AreYouSureYouWantToLogout, "Are you sure you want to log out?");
        // Gives no number, so the text stays right if the limit changes.
        TEXT(YouAlreadyHaveMaximumClassSize, "You already have the maximum number of students in a class.");

        // Switch scanning, display options and input keys.
        TEXT(AlternativeAccess);
        TEXT(Scanning);
        TEXT(SingleSwitch);
        TEXT(DoubleSwitch);
        TEXT(AutoScanDelay, "Autoscan Delay");
        TEXT(Disabled);
        // Each delay from one to eight seconds is a whole text without a placeholder, which lets a
        // translation inflect every number as its language needs. A further delay would need a
        // text of its own here.
        TEXT(OneSecond, "1 Second");
        TEXT(TwoSeconds, "2 Seconds");
        TEXT(ThreeSeconds, "3 Seconds");
        TEXT(FourSeconds, "4 Seconds");
        TEXT(FiveSeconds, "5 Seconds");
        TEXT(SixSeconds, "6 Seconds");
        TEXT(SevenSeconds, "7 Seconds");
        TEXT(EightSeconds, "8 Seconds");
        TEXT(UserMustTypeName);
        TEXT(Fullscreen);
        TEXT(FullscreenBestResolution, "Best Resolution (Reduced Performance)");
        TEXT(CheckForUpdate, "Check for update");
        TEXT(HighlightSize, "Highlight size");
        // The prefix in the member name tells what a bare word such as Normal or Large describes.
        // A translator sees it only in the key, Teacher.HsNormal.
        TEXT(HsNormal, "Normal");
        TEXT(HsLarge, "Large");
        TEXT(HsExtraLarge, "Extra large");
        TEXT(HighlightColor, "Highlight color");
        TEXT(HcYellow, "Yellow");
        TEXT(HcGreen, "Green");
        TEXT(HcRed, "Red");
        TEXT(HcBlack, "Black");
        TEXT(Debounce);
        TEXT(ScanSelect);
        TEXT(ScanNext);
        // States a rule about ScanSelect and ScanNext: the two need different keys. The text only
        // reports it; the comparison has to be made where keys are chosen.
        TEXT(SameScanKeyWarning, "You can't use the same key for both scan buttons.");
        TEXT(InputKeyLeft, "Left Arrow");
        TEXT(InputKeyRight, "Right Arrow");
        TEXT(InputKeyUp, "Up Arrow");
        TEXT(InputKeyDown, "Down Arrow");
        TEXT(InputKeyEnter, "Enter Key");
        TEXT(InputKeyTab, "Tab Key");
        TEXT(InputKeySpace, "Spacebar Key");
        TEXT(InputKeyBackspace, "Backspace Key");
        TEXT(InputNum1, "Number 1 Key");
        TEXT(InputNum2, "Number 2 Key");
        TEXT(InputNum3, "Number 3 Key");

        // Scan devices, auditory scanning and sound.
        TEXT(Device, "Device");
        TEXT(QuenlowSwitch);
        TEXT(SwitchInterfaceSwitch);
        // Member name and wording have no word in common here, so a translation has to go by the
        // wording.
        TEXT(AbleNetBlue2, "Bluetooth Space/Enter");
        TEXT(ICadeSwitch, "Ion iCade Core Arcade");
        TEXT(IBooks, "iBooks");
        TEXT(AuditoryScanning);
        TEXT(AuditoryRollover);
        TEXT(AuditoryCue, "Auditory cue");
        TEXT(Sound);
        TEXT(Volume);
        TEXT(Music);
        TEXT(Speech);
        TEXT(SoundEffects);

        // Program settings, usage, recording, pictures and results.
        TEXT(AllowGuestLogins);
        TEXT(AutoLoginIfSingleUser, "Auto Login (when only 1 user exists)");
        TEXT(ProgramSettings);
        TEXT(System);
        TEXT(Settings);
        // The possessive ending is fixed in the English wording: Chris gives Chris's Settings. A
        // translation may put the placeholder elsewhere in the sentence, as long as it stays
        // intact.
        TEXT(UsersSettings, "[user]'s Settings");
        TEXT(SaveError);
        TEXT(UserSettingsSaveError, "There has been an error saving these options. Please try again later.");
        TEXT(Usage);
        TEXT(Year);
        TEXT(Month);
        TEXT(AllInList, "(all)");
        TEXT(Days);
        TEXT(Hours);
        TEXT(Minutes);
        TEXT(TotalTime, "Total time:");
        TEXT(TrackUsage);
        TEXT(Icon);
        TEXT(None);
        TEXT(Record);
        TEXT(Stop);
        TEXT(Play);
        TEXT(Add);
        TEXT(Remove);
        TEXT(Delete);
        TEXT(DeleteAll);
        TEXT(Export);
        TEXT(Edit);
        // Here and in UserAlreadyLoggedIn the placeholder has a capital, unlike [user] in the
        // other texts. Code that replaces [user] finds nothing to replace here, so the caller must
        // use this spelling.
        TEXT(AreYouSureYouWantToDelete, "Are you sure you want to delete [User]?");
        TEXT(Language);
        TEXT(Webcam);
        TEXT(Load);
        TEXT(Save);
        TEXT(Snapshot);
        TEXT(Clear);
        TEXT(FromFile, "From file");
        // The curly quotes stand outside the brackets and remain around the folder's name once it
        // is filled in.
        TEXT(NoPhotos, "There are no photos in the folder “[folder]”.");
        TEXT(CameraFront, "Front");
        TEXT(CameraBack, "Back");
        TEXT(View);
        TEXT(Print);
        TEXT(Report);
        TEXT(DeleteResults);
        // Takes what is to be deleted as {0}. The question after it covers a whole group and has
        // nothing to fill in, so the two can't be exchanged without changing the caller.
        TEXT(ConfirmDelete, "Are you sure you want to delete: {0}?");
        TEXT(ConfirmDeleteAll, "Are you sure you want to delete all the results in this group?");
        TEXT(LoadingResults, "Loading Results…");
        TEXT(NoResults);
        TEXT(InvalidData);
        TEXT(Results);
        TEXT(SResults, "{0}'s Results");

        // Result pages and report headers.
        TEXT(General);
        TEXT(Voice);
        TEXT(BadSoundTitle, "Bad Sound File");
        TEXT(BadSound, "Missing or corrupt sound file");
        TEXT(MailFailed, "No letter can be written. Is there a mail program on this device?");
        TEXT(PrintFailed, "The pages can't be shown. Is there a program for PDF files on this device?");
        TEXT(PlayAll);
        TEXT(Compare);
        TEXT(CompareTo, "Compare to {0}");
        // Column titles differ from their member names: this one reads Name, and HeaderTimeTaken
        // reads Total Time. Look for the member, not the title, when tracing a column through the
        // code.
        TEXT(HeaderUser, "Name");
        TEXT(HeaderProblems, "Problems");
        TEXT(HeaderTimeTaken, "Total Time");
        TEXT(HeaderTimeAve, "Ave Time");
        TEXT(HeaderScore, "Score");
        TEXT(HeaderDate, "Date");
        TEXT(HeaderTime, "Time");
        // Takes minutes and then seconds: 125 seconds, passed as 2 and 5, give 2m 5s. The numbers
        // in the braces and not their order decide what goes where, so a translation may swap
        // them.
        TEXT(HeaderTimeMs, "{0}m {1}s");
        // Here {0} is the seconds, while in the text above it is the minutes. A caller that
        // changes from one text to the other must change its arguments too.
        TEXT(HeaderTimeS, "{0}s");

        // Network, microphone and webcam access, pages, updates and avatar parts.
        TEXT(EnableNetwork, "Enable Networking");
        TEXT(AreYouSureYouWantToDisconnect, "Are you sure you want to disconnect from the network?");
        TEXT(UserAlreadyLoggedIn, "[User] is already logged in");
        TEXT(Connecting, "Connecting…");
        TEXT(PleaseWait, "Locating server.  Please wait.");
        TEXT(ConnectionFailed, "Failed to connect to the server.");
        TEXT(ConnectionSuccess, "Connected.");
        TEXT(MicrophoneAccessDeniedTitle, "Microphone access denied.");
        TEXT(MicrophoneAccessDeniedMessage, "Microphone access had been denied!\n"
                                            "You will not be able to create recordings.");
        // The questions about microphone, webcam and both are three complete pairs of title and
        // message, not one sentence with a device filled in, so each can be translated with its
        // own grammar.
        TEXT(AskForMicrophoneAccessTitle, "Enable Microphone Features?");
        TEXT(AskForMicrophoneAccessMessage, "This program has features that require the microphone.\n"
                                            "Would you like to enable these features?");
        TEXT(AskForWebcamAccessTitle, "Enable Webcam Features?");
        TEXT(AskForWebcamAccessMessage, "This program has features that require a webcam.\n"
                                        "Would you like to enable these features?");
        TEXT(AskForMicrophoneAndWebcamAccessTitle, "Enable Microphone/Webcam Features?");
        TEXT(AskForMicrophoneAndWebcamAccessMessage, "This program has features that require a microphone and/or a "
                                                     "webcam.\nWould you like to enable these features?");
        TEXT(AVInputDevices, "Microphone and Webcam Features");
        TEXT(AskForMoreIsolatedStorageSpaceTitle, "More Space Required.");
        TEXT(AskForMoreIsolatedStorageSpaceMessage, "More isolated storage space is required.\n"
                                                    "Please answer yes to the next dialog.");
        // The second pair about storage differs from the first by naming caching as the cause.
        // Both messages ask for a yes in the dialog that follows, so they only make sense when
        // shown just before it.
        TEXT(AskForMoreIsolatedStorageSpaceDueToCachingTitle, "More Cache Space Required");
        TEXT(AskForMoreIsolatedStorageSpaceDueToCachingMessage,
             "Due to caching being enabled, more Isolated Storage "
             "space is required.\nPlease answer yes to the next dialog.");
        TEXT(OnePage, "1 Page");
        TEXT(NPages, "{0} Pages");
        TEXT(NoUsers, "No users");
        TEXT(NoPrograms, "No programs");
        TEXT(ThisProgram, "this program");
        TEXT(AutoUpdate);
        TEXT(NeedsUpdateTitle, "New Version Available");
        // Warns that the program will close, as VerifyUpdatePrompt does once more. Both would have
        // to change if an update could be applied while the program runs.
        TEXT(NeedsUpdatePrompt, "A new version is available - would you like to update now?\n"
                                "This will exit the application while the update is applied.");
        TEXT(VerifyUpdatePrompt, "Are you sure? This will close the program to start the updater.");
        TEXT(NoUpdateTitle, "No Updates");
        TEXT(NoUpdatePrompt, "You're using the latest version.");
        // Speaks of silence only, in spite of its wider name, and the message after it gives
        // advice for that case. A recording that fails for another reason needs other words.
        TEXT(RecordingFailed, "Recorded only silence!");
        TEXT(RecordingFailedMessage, "Make sure the microphone is plugged in and active.");
        TEXT(Head);
        TEXT(Hair);
        TEXT(Eyes);
        // One text covers two parts of the face, so a translation can't name them separately.
        TEXT(NoseMouth, "Nose/Mouth");
        TEXT(Eyebrows);
        TEXT(Body);
        TEXT(NoUsersExist, "(No users exist)");

        /// One line for an option or a button, shown while the pointer rests on it.
        TABLE(HelpText) {
            // These texts lie two tables deep, and a document must nest its elements the same way,
            // HelpText inside Teacher. Directly below the root, HelpText would give keys without
            // Teacher, which match nothing here.
            TEXT(ProgramOptions, "Options specific to this program");
            TEXT(SystemOptions, "General options for this program");
            TEXT(Username, "Select the user you wish to edit options for");
            TEXT(LoginAsGuestUser, "Login as a guest user");
            TEXT(TouchSettingsToAddUsers, "Touch settings (gears icon) to add users.");
            TEXT(ClickWrenchToAddUsers, "Click yellow button with wrench icon to add users.");
            TEXT(OptionsAddUsersAndChangeSettings, "Options - Add users and change settings");
            TEXT(QuitProgram, "Quit program");
            // Many lines here explain an option named in the table above, often under its name
            // with Help added, as ScanNextHelp does for ScanNext. When an option changes its
            // meaning, both texts need a look.
            TEXT(ScanningHelp, "Disables or set the number of switches used during scanning");
            TEXT(HighlightColorHelp, "The color of the highlight used to show scan button selection");
            TEXT(HighlightSizeHelp, "The size of the highlight used to show scan button selection");
            // Belongs to AutoScanDelay, although the names differ.
            TEXT(ScanDelayHelp, "Delay until next button will highlight/scan");
            TEXT(ScanNextHelp, "The key/input used to move selection to the next scan button");
            TEXT(ScanSelectHelp, "The key/input used to select the current scan button");
            // Promises that only repeated presses of the select key in single switch scanning are
            // ignored; keep it in step with the code that does so.
            TEXT(DebounceHelp, "Amount of time where repeated scan select (single switch) input is ignored");
            TEXT(TrackUsageHelp, "Track minutes used by all users and guests");
            TEXT(AuditoryScanningHelp, "Enable/disable audio cues during scanning");
            // The delay of 1.5 seconds is written into the wording and not filled in. Changing it
            // in the program means changing this line and its translations as well.
            TEXT(AuditoryRolloverHelp, "Enable/disable audio cues after a 1.5 second button rollover");
            TEXT(VirtualKeyboardHelp, "Enable/disable virtual (on screen) keyboard");
            TEXT(SpeechHelp, "Enable/disable speech audio");
            TEXT(MusicHelp, "Enable/disable music audio");
            TEXT(SoundEffectsHelp, "Enable/disable clicks, beeps, and other sound effects");
            TEXT(AddUserHelp, "Create new user account");
            TEXT(DeleteUser, "Remove user account permanently");
            TEXT(UserIcon, "Load an image to represent this user");
            TEXT(EditAvatar, "Change avatar appearance.");
            // Tells teachers that guests leave no results behind, so saving any for guests would
            // make this line untrue.
            TEXT(GuestLogins, "Allow guests to login.  No results will be saved");
            TEXT(HideTeacherButton, "Puts 'Teacher' in user list instead of as a button");
            // A blank password means that none is asked for, not that the user is locked out.
            TEXT(Password, "Password required for this student, blank means no password used");
            TEXT(TeacherPassword, "Optional password for logging into Options");
            TEXT(UserMustTypeNameHelp, "Used for privacy when more than one user.  Users will not see a list of "
                                       "usernames.");
            TEXT(FullscreenHelp, "Determines if program starts up in fullscreen or windowed mode");
            TEXT(FullscreenBestResolutionHelp, "Matches highest resolution of monitor, may cause problems on slower "
                                               "machines");
            TEXT(AvInputDevices, "Determines if features that require a Microphone or Webcam are enabled");
            TEXT(AutoUpdateHelp, "Determines if program automatically checks online for updates");
            TEXT(AutoLoginIfSingleUserHelp, "This will bypass login screen for single user");
            TEXT(SecureLogoutHelp, "Teacher Password will be required to switch users");
            TEXT(AvatarHeadShape);
            // The wording says skin where the member says head; AvatarBeards below likewise reads
            // Facial Hair. Translate the wording, and keep the member name as the key.
            TEXT(AvatarHeadColor, "Avatar Skin Color");
            TEXT(AvatarHairStyle);
            TEXT(AvatarHairColor);
            TEXT(AvatarEyes);
            TEXT(AvatarEyeColor);
            TEXT(AvatarGlasses);
            TEXT(AvatarNose);
            TEXT(AvatarMouth);
            TEXT(AvatarEyebrows);
            TEXT(AvatarBeards, "Avatar Facial Hair");
            TEXT(AvatarClothesColor);
            TEXT(AvatarHat);
            TEXT(AvatarTransportation);
            TEXT(UserSettings, "Edit user program settings");
            TEXT(UserResults, "View user program results");
            TEXT(UsageHelp, "View amount of user usage of this program");
            TEXT(GeneralHelp, "General results");
            TEXT(VoiceHelp, "Voice results");
            TEXT(ResultsHelp, "View results for this user");
            TEXT(ViewHelp, "View the selected results");
            // Covers the selected results only, while the next line speaks of everything in the
            // selected group. The difference matters to a teacher about to delete, so translations
            // must keep it.
            TEXT(DeleteHelp, "Delete the selected results");
            TEXT(DeleteAllHelp, "Delete all of the results in the selected group");
            TEXT(ExportHelp, "Export all results to media device");
            TEXT(PrintHelp, "Print these results");
            TEXT(ReportHelp, "Create a bar graph report of the score of all the results");
            TEXT(PlayHelp, "Play selected voice recording");
            TEXT(PlayAllHelp, "Play all recordings in the selected session");
            TEXT(CompareHelp, "Compare play back");
            // Tells the teacher that results and user information leave the device. It has to stay
            // true if what is sent changes.
            TEXT(EnableNetworkHelp, "This will store results and user information on server");
        };
    };

    /// All of these texts.
    static const TextTable& Texts();

    /// Gives the texts of one language class the wording that a document has for their keys: elements named like tables
    /// hold elements named like texts.
    static void Translate(const TextTable& table, LanguageId language, const pugi::xml_node& root);
    /// Brings back the English wording.
    static void RemoveTranslation(const TextTable& table, LanguageId language);
};

}
