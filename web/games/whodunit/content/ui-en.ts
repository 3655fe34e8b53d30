/** Words of the page. Some carry markup: the page fills them with `data-i18n-html`, or the game does. */
export const uiEn = {
  back: '◄ Games',

  splashTagline: 'Detective Duo',
  metaPlayers: 'Players',
  metaDuration: 'Duration',
  metaDifficulty: 'Difficulty',
  splashStart: 'Start Investigation ▶',
  splashCase: 'CASE #001 · THE MIDNIGHT VILLA',

  howTitle: 'How to Play',
  howRules: '◆ The Rules ◆',
  howStep1:
    'One of you is <b class="a">Detective A</b>, Forensics. The other is <b class="b">Detective B</b>, Interviewer. Each sees only <b>six private clues</b>.',
  howStep2:
    '<b>Pin your suspicions</b> while the other looks away. Your partner cannot see which clues caused your pins.',
  howStep3:
    'Once both have finished, <b>talk for 20 minutes</b>, side by side or on a voice call, and combine what you know. No single clue is enough to convict.',
  howStep4:
    'Both must <b>accuse the same suspect</b>. If you disagree, talk on. If you are wrong, the killer escapes <b>for ever</b>.',
  howOpen: 'Open Case File ▶',

  briefClassified: 'CLASSIFIED · #001',
  briefFileLabel: 'Case File',
  briefTitle: 'The Midnight <em>Villa</em>',
  victimName: 'Mr. Phu',
  victimRole: '71 · Owner of nine hotels',
  victimCod: 'Poisoned, then stabbed',
  sceneLocationK: 'Location',
  sceneLocationV: 'The Midnight Villa, Da Lat',
  sceneTodK: 'Time of death',
  sceneTodV: '11:30 – 11:45 PM',
  sceneFoundK: 'Found',
  sceneFoundV: 'In his study, at 11:50 PM',
  sceneSuspectsK: 'Suspects',
  sceneSuspectsV: '6 persons',
  sceneTimeK: 'Your time',
  sceneTimeV: '20 minutes',
  suspects6Label: '◆ The 6 Suspects ◆',
  briefHandover: 'Hand Over to Detective A ▶',

  hoBegin: 'Begin Investigation ▶',
  hoPassTo: 'Pass the phone to',
  hoPlayer1: 'PLAYER 1',
  hoPlayer2: 'PLAYER 2',
  detA: 'Detective A',
  detB: 'Detective B',
  hoSubA: 'Keep your clues secret. Do not let your partner see the screen.',
  hoSubB: 'Your turn. Your partner has finished their investigation.',
  hoRoleA: '🔬 Forensics',
  hoRoleB: '💬 Interviewer',
  hoDescA: 'You hold 6 clues from PHYSICAL EVIDENCE collected at the scene.',
  hoDescB: 'You hold 6 clues from SUSPECT INTERVIEWS & context.',

  investInstructions: 'Open each clue and <b>pin it on whoever it makes you suspect</b>. Say nothing yet.',
  investRoleA: 'DETECTIVE A · FORENSICS',
  investRoleB: 'DETECTIVE B · INTERVIEWER',
  pinsWord: 'pins',
  suspectsReview: '◆ Suspects (review) ◆',
  investDone: 'Done Investigating ▶',
  cluePinLabel: "📍 Pin on the suspects you're suspecting:",
  suspectTapHint: 'tap for file',

  boardTitle: 'Discussion',
  boardSub: 'Shared Board',
  boardDiscuss: '<b>Now talk.</b> Tell each other what you found: each of you has half of the truth.',
  boardReviewClues: '📂 Review my clues',
  boardPinCountLabel: '◆ Suspicion Pin Count ◆',
  boardActionHint: 'Sure? You must <b>both</b> name the same suspect.',
  boardAccuse: '⚖️ Accuse',

  accuseTitle: 'The Accusation',
  accuseSub: 'Both must choose the same suspect',
  accuseVoterA: 'Detective A is choosing',
  accuseVoterB: 'Detective B is choosing',
  accuseCancel: 'Cancel',
  accuseConfirm: 'Confirm',
  accuseAChosen:
    '<span style="color: var(--det-a)">DETECTIVE A HAS CHOSEN</span> — pass the phone to Detective B',

  disagreeTitle: 'No Consensus',
  disagreeSub: 'You named different suspects',
  disagreeAAccused: 'Detective A accused',
  disagreeBAccused: 'Detective B accused',
  disagreeNote: 'Convince each other. Nobody is arrested until you <b>both agree</b>.',
  disagreeKeep: 'Keep Discussing',

  roleTitle: 'Whose Clues?',
  roleSub: 'Pick your detective to review privately',
  roleADesc: 'Forensics · physical evidence',
  roleBDesc: 'Interviewer · statements & context',
  roleCancel: 'Cancel',

  clueViewClose: '✕ Close',
  myCluesTitleA: '◆ Detective A · Forensics ◆',
  myCluesTitleB: '◆ Detective B · Interviewer ◆',

  sheetMotive: '🎯 Motive',
  sheetAlibi: '🕒 Alibi',
  sheetClose: 'Close',
  sheetDetAPins: 'Det. A pins',
  sheetDetBPins: 'Det. B pins',

  revealKillerLabel: '◆ The Killer ◆',
  revealLogicLabel: '◆ Logic Chain ◆',
  revealBack: 'Back to Start',
  revealPlayAgain: 'Play Again',

  verdictTimeUpWord: "TIME'S UP",
  verdictTimeUpDesc: 'The killer has vanished into the night. You failed to reach a conclusion in time.',
  verdictSolvedWord: 'CASE SOLVED!',
  verdictSolvedDesc: 'You named the right killer. Justice is served!',
  verdictEscapedWord: 'KILLER ESCAPED',
  verdictEscapedDesc: 'You accused <b>{name}</b> — the wrong person.<br>The real killer has gotten away.',
  suspectUnknown: '???',
}

/**
 * The English object decides which keys exist. `uiVi` is a `Record` over this type, so a key that
 * is added, renamed or removed above has to be changed there too before the code compiles. The
 * type covers names only: whether a text has the same tags and the same `{name}` in both languages
 * is left to the test, which also compares the English words with those written into body.html. An
 * English text that the page shows is therefore edited in both places. The 20 minutes in
 * `howStep3` and `sceneTimeV` are plain words and don't follow `BOARD_SECONDS`.
 */
export type UiKey = keyof typeof uiEn
