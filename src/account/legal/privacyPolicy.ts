/*
 * Builds the privacy policy as plain data: an opening paragraph and an ordered list of sections,
 * each a title with its paragraphs. Both are put together once, when the module loads, from the
 * brand, the legal settings and the shared statement on messages. Paragraphs in backticks take in
 * a setting, and the others are fixed text. Periods and limits are written out as words, some of
 * them more than once: the 12 hours for an exact position stand under both "coordinate" and
 * "keep", so they have to change together. The tests pin the order of the sections and their
 * paragraph counts.
 */
import { brand } from '@/design/brand/brand';
import type { LegalSection } from './legalSection';
import { legalSettings } from './legalSettings';
import { MESSAGES_STORED } from './messagesStored';

/**
 * These values land inside sentences, so their form matters. mailService, callRelay and
 * updateService each open a sentence and need a capital. routePlanner stands right before a full
 * stop and must not bring its own, and regulator sits in the middle of a sentence. contact is used
 * in four places: the opening, twice under "rights", and under "age". Some services are also named
 * in fixed text, such as Supabase for the database and Cloudflare for Turnstile. A new mailService
 * or callRelay changes only its own paragraph, and those sentences stay as they are.
 */
const { contact, regulator, privacyInForce, mailService, callRelay, routePlanner, updateService } = legalSettings;

/**
 * The section "changes" tells readers that the opening paragraph says from when the policy is in
 * force, so the last sentence here has to stay, and it is the only place where privacyInForce is
 * used. The maker's name comes right before a full stop, so a name that ends in one would show
 * two. Paragraphs below also point to each other by title: "keep" refers to “The secret chat”, and
 * renaming that section means changing the reference too. Apostrophes are curly throughout,
 * because the tests refuse straight ones, and a straight one would end a single-quoted string.
 */
export const INTRO = `The Velmora app and the servers behind it are made and run by ${brand.maker}. We answer for the data that they handle. This policy says what we collect in the app and on our web site, why, who sees it and how long it stays. We use it to run Velmora for you, which is what you sign up for, and to keep it working and safe. For your location, your camera and your microphone, your phone asks you first. Write to ${contact} about anything in it. It is in force from ${privacyInForce}.`;

/** Every sentence tells what the system does. A period, a limit or a reader that changes there changes here too. */
export const SECTIONS: LegalSection[] = [
  {
    id: 'coordinate',
    title: 'Where you are',
    body: [
      'By default, your phone shares only roughly where you are: the name of the neighbourhood and a grid cell of about 1.2 by 0.6 kilometres. Our servers keep them for the circles where you have Place on, and drop them for all others. People in those circles see the name, the cell and a distance in steps: “nearby”, then half kilometres, then whole ones, and 5 kilometres at a time from 20 on. The distance is measured between the middles of two cells, and shows only between people who both share their place. A place that is more than 2 hours old is shown as where you were, with its time.',
      'Your exact location is off until you turn it on for a circle, under “Who sees what”. Your phone then also sends your position, how accurate it is, your speed and direction, and whether you are still, walking, running, cycling or driving. That circle sees it on a map. One game, Hot & Cold, works with exact locations too. It asks you first, sends yours every 5 seconds while you play, and shows the players distances in place of positions.',
      'Where you share your exact location, the others in that circle can ask for movement alerts. They are told when you start or stop moving, and how, as in “Started walking”, but never where. Each of them gets one every 5 minutes at most. “Who sees what” lists everyone who gets these alerts, and you can stop each of them there.',
      'When you and another person both share your exact location in a circle, either of you can ask how long the way between you takes on foot, by bike or by car. Our server then sends the two positions to a route planner, without names or accounts, and shows the answer to the one who asked. Each of you can ask up to 20 times an hour.',
      'We keep only your newest exact position, for 12 hours at most. The next one takes its place. If you turn exact location off for a circle, or leave it, the position kept for that circle is deleted at once. If you pause sharing, it is deleted for all circles.',
      'While Velmora is open and may use your location, your phone checks it about every 5 minutes, and also when you come back to the app or your battery level changes. In the background it does so only if you have allowed location “all the time”: every 15 minutes at most, and only once you have moved about 250 metres. If you share your exact location with a circle, the checks come closer together, up to every 5 minutes while you are still and every 30 seconds while you are moving. All of this stops while you have paused, and when you sign out. In your phone’s settings you can take the permission back at any time.',
    ],
  },
  {
    id: 'collect',
    title: 'What we collect, and why',
    body: [
      'To sign you in: your email address, where we send your codes, and your password as a hash, which can’t be turned back into the password. If you come with Google, it also tells us your name and the address of your Google picture. We count wrong passwords by email address and by network, so that nobody can go on guessing: after five wrong ones, an address is locked for 15 minutes.',
      'Your profile: the name you give, a photo if you add one, and a colour that follows from your account. People you share a circle or a chat with see your name and colour. So do people you ask to connect with or invite, the admins of a circle you ask to join, and anyone who enters your personal code or the code of your couples room. Your photo shows in the circles where you leave it on, and to a person you ask to connect with, until they answer.',
      'Your birthday, if you add it, so that the people close to you can remember it. Those you share a circle or a chat with see the day and the month. The year is optional, and nobody but you sees it.',
      'Your status, circle by circle: how you feel, what you are doing, your place and your battery level. A circle gets only the parts that you have switched on for it. A one-to-one chat gets your feeling and what you are doing. Under “Battery” you can choose for all of them at once, one-to-one chats included, whether your battery shows always, only under 20%, or never. If your battery falls to 10% or less, the people who see its level are told, because an empty battery explains a silence.',
      'Your status history: one grid cell a night, the last that your phone sent between midnight and 6:00, for each circle where both Place and history are on. We use it for one thing, to learn which cell is your home, so that a circle can see “Home” in place of your neighbourhood. The history itself is shown to nobody.',
      'Your pauses: when a pause began, when it ends, and who may still send you check-ins. The people you share a circle or a chat with see that you have paused and when you will be back, so that nobody has to wonder.',
      'What you send in chats: texts, photos, videos, voice notes and documents, with their times and file names. Replies and reactions belong to it, and so do check-ins, their answers, the lines about calls, and your stars, which only you see. We store all this to bring it to the people in the chat, and to your next phone. While you are typing, the others can see that you are, but not what.',
      'GIFs and stickers: of a GIF or a sticker from GIPHY we store a reference, not the picture. Of Velmora’s own stickers we store the name, and each phone draws them for itself.',
      'Stickers that you make from photos: the picture, its shape and the words you give it for screen readers. You can keep up to 120. Only you see them, until you send one. A sticker you have sent stays in the chat, even if you remove it from your own.',
      'Moments: the photo, the video or the words, the caption, whom you chose to see it, and who has opened it. You see how many people have opened a moment, but not who. Those you chose don’t see whom else you chose.',
      'What the two of you put into a couples room: answers to questions, games and dice rolls, memories, plans, special dates, your relationship status and the colour of the room. Your partner sees all of it. Your answer to a question shows once your partner has answered it too.',
      'What you add to circles: dates and who is coming, goals and what was put towards them, lists, planned calls, games and their scores. In Watch we also keep what each of you has watched, how far you got, and whether you watched together or alone. Everyone in the circle or couples room sees all of this, even what you watched there on your own.',
      'How you find each other: your personal code, the invite codes of your circles, your requests and invitations with their answers, whom you are connected with, and whom you have blocked. We count wrong codes, so that nobody can guess their way to you. We also note which rooms you have been in, because that is how your files are found when they have to be deleted.',
      'Your chat settings: which chats you have muted, when you last cleared each one, how long its messages live, and whether your read receipts are on. Muting and clearing are yours alone, and the others don’t notice. How long messages live holds for everyone in the chat, and a line in it says who changed it.',
      'How far each chat has reached your phone, and how far you have read it. This makes your unread counts, and the ticks that the others see. If you turn read receipts off, nobody sees what you have read, and you don’t see what they have read. The marks themselves are still kept, for your own counts.',
      'Reports: the reason you choose, what you write, and whom and what it is about. If you report a message or a moment, we keep a copy of its words, who sent it and when, so that the report still makes sense after the original is gone.',
      'Links that you want to watch: our server opens the address to find out whether it can be played, and looks up a title and a picture. For this it gets the address and the room you are in.',
      'For notifications: the address under which Google’s push service reaches your phone, which kinds of notification you want, whether they may show text, your quiet hours, and your time zone, because quiet hours depend on it.',
      'Your signed-in phones: the model, the version of the app, when you signed in and when that phone was last active. You see this list under “Devices”. Our sign-in service also notes the network address. And we note on which days you used Velmora, to know how many people do.',
      'Crash reports: what went wrong, where in the app, the version of the app, and your account. We use them to find faults. Before a report leaves your phone, the app takes email addresses, ids, long numbers, quoted text and coordinates out of it.',
    ],
  },
  {
    id: 'never',
    title: 'What we never collect',
    body: [
      'Your contacts. Velmora doesn’t read your address book, and never asks to. People find each other by a code, a link or an invitation.',
      'Advertising ids. Velmora has no advertising of its own, and doesn’t follow you into other apps. Only the videos and web pages that you open in Watch may come with advertising.',
      'What you tap and which screens you open. There are no usage analytics. We count only what our servers do anyway, such as how many people were here on a day and how many messages were sent.',
      'Cookies. Our web site sets none.',
      'Your exact location without your yes. It takes two: the permission that your phone asks you for, and your own switch for each circle, or your consent to each game.',
      'Data for machine learning. We train nothing with what you write or share, and run no machine learning over it. A couples room does suggest check-ins. For that, your phone compares your partner’s latest messages with a fixed list of phrases, and tells nobody else what it found.',
    ],
  },
  {
    id: 'calls',
    title: 'Calls, photos and files',
    body: [
      'Calls are never recorded, neither sound nor picture. The same goes for voice in games and for screens shared in Watch. What stays of a call is a line in the chat: who called, when, how it ended and how long it took. A call between two people in a circle leaves a line that only those two see.',
      'Sound and picture travel encrypted from phone to phone. When the phones can reach each other directly, each learns the other’s network address. When they can’t, a relay passes the stream on, still encrypted.',
      'When you call one person with video, your camera is on from the start, and their phone can show your picture while it is still ringing. This first picture always goes through a relay, so that a phone that hasn’t answered doesn’t give its network address away.',
      'Your phone writes each photo anew before sending it, without the details that cameras add, such as where it was taken. In chats and moments, the longer side is then 1600 pixels at most. Videos are compressed on your phone and then checked. One that still holds a location isn’t sent.',
      'Documents are sent as they are, up to 50 MB each. Your phone looks through them first, and doesn’t send one in which it finds a location or which it can’t check. A video in a chat can be up to 7 minutes long and 50 MB in size, a video in a moment up to 30 seconds long.',
      'Your phone keeps copies of what it needs: files that are waiting to be sent, files you have opened, drafts, animated emoji, and the last chat you exported. When you sign out, all of them are deleted. The home-screen widget holds what it shows: the name of your first circle, up to three people and their status, a goal and the next date. It is emptied as well.',
      'The header photo on your home tab never leaves your phone. It isn’t uploaded, nobody else sees it, and it is deleted when you sign out.',
      'So that chats open at once, and without a connection too, your phone keeps the newest 300 messages of each chat in the app’s own storage. A message whose time has run out isn’t shown from there either. Signing out empties this storage.',
    ],
  },
  {
    id: 'messages',
    title: 'How messages are protected',
    body: [
      MESSAGES_STORED,
      'Everything that travels between your phone and our servers is encrypted on the way. On the servers, the database and the files lie on encrypted disks. The keys to those disks are on the servers’ side and not on your phone. That is the difference from end-to-end encryption. It is also why your chats are there on a new phone, and on several phones at once.',
      'A chat is open to the people in it. Whoever joins a circle sees what is sent from then on, not what came before. Whoever leaves can’t open it any more. People who have blocked each other don’t see each other’s messages. Anyone in a chat can copy, photograph or export what they see there, and we can’t take that back. No screen of Velmora lets us read your chats, but those who look after the servers could technically get at what is stored there.',
      'Who may see what is decided on the server, each time anew, and not in the app. So nobody sees more by tampering with the app on their phone. Photos and files have no public address. The app opens them with links that run out after an hour, or with your own sign-in.',
    ],
  },
  {
    id: 'secret',
    title: 'The secret chat',
    body: [
      'A couples room also has a secret chat, for texts. It is end-to-end encrypted: your phone locks each message, and only your partner’s phone can open it. We can’t, and nobody on the way can.',
      'Our servers hold a public key for each of you, with a random id for the phone that it belongs to, and the locked messages until the other phone has collected them, for 7 days at most. From this we can see who sent a message, when, and roughly how long it is, but not what it says.',
      'Once collected, a message can be read on your two phones and nowhere else. Each phone stores it locked, with a key in the phone’s protected storage. Secret messages are not part of a chat export, and can’t be brought back once they are gone. Signing out deletes them from that phone, with one exception: if you sign out because you forgot the PIN of your couples room, everything that the app keeps on the phone waits there until you sign in again. If somebody else signs in, it is deleted.',
      'Each of you has the secret chat on one phone at a time. If you move it to a new phone, it starts empty there, and the old messages stay on the old one. Your partner is told that your key has changed. Then compare your safety codes again: 60 digits that must be the same on both phones.',
      'You can let secret messages disappear after 5 seconds, 1 minute, 1 hour, 1 day or 1 week. On the phone that sent a message, the time runs from sending. On the other, it runs from the moment the message is first on the screen.',
      'Encryption protects the way between the phones, not the phones themselves. It doesn’t help against someone who holds your unlocked phone. For that you can put a PIN on the couples room, which stays on your phone and protects that phone alone. Nor does it help against a partner who copies what you wrote. Velmora asks your phone to block screenshots while the secret chat is open, but a second camera sees everything. Encryption doesn’t hide that the two of you write to each other. And only comparing the safety codes shows that nobody has slipped in a key of their own.',
    ],
  },
  {
    id: 'where',
    title: 'Who handles data for us',
    body: [
      'Supabase runs our database, our file storage, the sign-in and the live connections. What this policy calls our servers is there. Supabase also keeps technical logs, in which network addresses appear, and backups, in which deleted data remains until they are replaced.',
      `${mailService} sends the emails with your codes, and gets your email address for that.`,
      'Google’s push service, Firebase Cloud Messaging, brings notifications to your phone. It gets what they say: who they are from and, for a message, up to 140 characters of its text. For a call it also gets a link to the caller’s photo that works for an hour. If you turn previews off under “Notifications”, the text of messages to you is left out.',
      'Google signs you in if you choose to come in with your Google account, and then knows that you use Velmora. It also provides the animated emoji. Your phone fetches each one when it first shows it, so Google sees your network address and which emoji it was.',
      'Google Maps draws the maps. It gets the point of an exact location or the name of a neighbourhood, and the network address of the phone that shows the map, but not whose place it is. The name of your neighbourhood comes from your phone’s own system. On most Android phones, that sends your position to Google.',
      'Cloudflare’s Turnstile checks that a person is signing up or signing in, and not a program. It gets your network address and details of the browser view in which the check runs.',
      `${callRelay} relays calls, game voice and shared screens when two phones can’t reach each other directly. It sees the network addresses at both ends, and a stream that it can’t open. To find the direct way, your phone also asks a public server under which address it can be reached.`,
      `Travel times come from ${routePlanner}. It gets two positions from our server, and neither your names nor your network addresses.`,
      'GIPHY provides GIFs and some of the stickers. It gets your search words, a random number that is new each time the app starts, and your network address. The phones of those who see a GIF fetch it from GIPHY as well.',
      'YouTube, Google Drive and other sites provide what you watch in Watch, and the pictures in its history. Your phone opens them as a browser would, so they see your network address, and their pages may set cookies of their own. Before your phone opens a web page that somebody else chose, it asks you.',
      'Sentry receives crash reports too, in versions of the app that are set up for it. They are cleaned on your phone first, web addresses included, and carry neither your account nor what you tapped. Sentry sees your network address and what kind of phone you have.',
      `${updateService} delivers new versions of the app’s code. While the app is open, it asks about every 10 minutes whether there is one. The service sees your network address, the version you have, and a random id that was made when you installed the app.`,
      'Nobody else receives data from us, and we sell none.',
    ],
  },
  {
    id: 'keep',
    title: 'How long we keep it',
    body: [
      'Your account, your profile, your birthday, the stickers you made and your settings stay until you change or remove them, or delete your account. A profile photo is deleted when you replace it. Signing out clears your phone, except after a forgotten PIN, as described under “The secret chat”. It deletes nothing from our servers.',
      'Of your status, only the newest is kept. A feeling stops showing at the time you choose, but stays stored until you set another. A part that you switch off for a circle is deleted there at once. While you pause, your last place stays stored, and nobody else sees it. The pause itself is deleted when it ends.',
      'Your exact location: only the newest position, for 12 hours at most.',
      'Your status history: 30 days. It is deleted at once when you turn off “Keep 30 days of history”. If you turn Place off for a circle, its history goes too.',
      'Messages stay as long as the chat does. A one-to-one chat ends for both of you when one of you deletes it, and a couples room when one of you leaves. Everything in it is then deleted. When you leave a circle, what you wrote there stays.',
      'Disappearing messages go after 24 hours, 7 days or 90 days, as the chat is set. This holds for messages sent after it was set. When a message disappears or is deleted for everyone, its photo or file can no longer be opened, and is removed from our servers within about a day.',
      'Moments can be seen for 24 hours. A day after that, they are deleted from our servers, together with the list of who has opened them.',
      'Secret messages: until the other phone has collected them, and never more than 7 days. That one waited in vain stays stored for 3 months, without its text, so that the other phone can say so.',
      'Calls: what our servers note to connect a call is deleted a day after it has ended. The signals by which the phones find each other hold network addresses, and are deleted after about 3 days. The line in the chat stays like any message.',
      'An invite code is shown for 10 minutes. Whoever has it can ask to join for a day more, and then it is deleted. Requests to join and invitations stay open for 7 days, and are deleted 30 days after that. A request to connect stays until it is answered or taken back, and your personal code works until you change it.',
      'What you add to a circle or a couples room, such as plans, lists, memories, games and what you watched, stays until someone deletes it or the room ends.',
      'Notifications are deleted from our servers, with their text, about a day after they were sent. The address under which your phone gets them is deleted when you sign out.',
      'Crash reports, and the days on which you used Velmora: 90 days. The counts of wrong passwords and wrong codes: about 2 days.',
      'Reports have no set end, because they are there to protect people. They stay even if the account that sent them, or the one they are about, is deleted.',
    ],
  },
  {
    id: 'rights',
    title: 'What you can do',
    body: [
      'Choose what you share. Under “Who sees what” you switch each part of your status on or off, circle by circle. The same goes for your photo, under “Profile”. You can also let your circles see “Home” in place of your neighbourhood when you are at home. Velmora learns where that is from at least 3 nights of your history. If you turn your history off there, “Home” goes off with it.',
      'Pause. Under “Pause sharing” you choose 1 hour, until 18:00, the rest of the day or 24 hours. Until then, others see only that you have paused and when you will be back. Sharing then starts again by itself. You can go on writing, and check-ins reach you if you let them. If somebody calls just you, your phone doesn’t ring, and they are told that you have paused. Calls to a whole circle still ring.',
      'See where you are signed in. “Devices” lists your phones, and you can sign out any of them from there. A phone that you sign out gets no more notifications, and its access runs out within an hour. If you don’t know a phone in the list, sign it out and then set a new password, with “Forgot password?” where you sign in.',
      'Block someone, from their contact info. They aren’t told. From then on you don’t see each other’s messages, status, moments or calls, not even in circles that you share. You both stay in those circles, and still see each other’s names there. You can unblock them in the same place. What you wrote to each other before can then be seen again, but what was sent in between stays hidden.',
      'Delete your own messages. For 48 hours after sending a message, you can delete it for everyone, and a line stays that says so. You can also delete any message just for yourself. That hides it on this phone only.',
      'Clear a chat, from its info. Everything so far is then hidden for you, on all your phones. The others still see it, and if you export the chat, it is in there too. Messages that you have starred stay starred.',
      'Report a message, a moment, a person or a circle. You choose a reason, and can add a few words. The report goes to the people who run Velmora, and the person it is about isn’t told. Reporting someone doesn’t block them, so you may want to do that too.',
      'Delete your account, at the end of the “Terms and privacy” screen. Your files go first, then your account, your status and everything you have written in any chat. One-to-one chats and your couples room go for both of you. Circles with other people in them carry on, with what the others wrote. Reports stay, and so do crash reports for the rest of their 90 days, but without your account.',
      `Ask for a copy of your data, or for a correction. You can export each chat yourself, from its info: the newest 20,000 messages, with up to 250 MB of photos, videos and files. For anything else, and to correct your name, write to ${contact}.`,
      `Complain. If you think that we handle your data wrongly, write to ${contact}. You can also turn to ${regulator} at any time.`,
    ],
  },
  {
    id: 'ugc',
    title: 'What is not allowed',
    body: [
      'Velmora is no place for threats, harassment, hate or fraud, for sexual content that somebody didn’t ask for or that involves anyone under 18, or for pretending to be someone else. Nor is it there to watch over people against their will. The terms of use say this in full, and you can report whatever breaks them.',
      'Velmora has no public side. There are no public profiles, no search for strangers and no suggestions of people to meet. Somebody can reach you only if you share a circle, or if they have your personal code or its link.',
    ],
  },
  {
    id: 'owner',
    title: 'What we can see',
    body: [
      'The people who run Velmora have a page of totals: accounts, circles, messages and check-ins over a period, some of them day by day, and the most frequent crashes. It names nobody, and shows no message, photo or place. They also read the reports that people send. And those who look after the servers could technically reach everything stored there. What the secret chat has locked stays locked for them too.',
    ],
  },
  {
    id: 'age',
    title: 'Adults only',
    body: [
      `Velmora is for people aged 18 or over. You confirm that you are when you make an account, and we don’t ask for proof. If you know of an account that belongs to someone younger, write to ${contact}.`,
    ],
  },
  {
    id: 'changes',
    title: 'Changes to this policy',
    body: [
      'When this policy changes, the new text appears here and on our web site. The opening paragraph says from when it is in force, and the foot of this screen when it was last reviewed.',
    ],
  },
];
