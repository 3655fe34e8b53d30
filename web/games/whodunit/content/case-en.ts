/*
 * Tells the whole murder case in English as one typed object with no logic of its own. `theCase`
 * in case.ts takes it, looks up each suspect and clue by key, and adds what is the same in every
 * language: ids, icons, the order shown and the killer. The texts depend on one another, since
 * suspects' alibis, clues, story and chain all refer to the same times, clothes and clue ids. A
 * changed detail therefore has to be followed through the other entries and through the Vietnamese
 * twin. The `story` and `chain` give the solution away.
 */
import type { CaseWords } from './case.ts'

/**
 * Keep the timeline consistent when editing: the rain stopped at 11:20 PM, so the washed-out
 * prints in A1 were made before the 11:30 PM appointment in A3; Linh is at the gate from 11:25 PM,
 * and Mai leaves the card table at 11:50 PM. A3 works only because both Linh and Long begin with
 * L. Steps of `chain` must cite clues in the form (A1, B2), because the test collects these ids
 * and expects every clue but one, here A6, to be cited. `SIZE 9` must stand in A1 and B2 in
 * exactly this spelling.
 */
export const caseEn: CaseWords = {
  title: 'The Midnight Villa',
  suspects: {
    linh: {
      name: 'Madam Linh',
      role: 'The widow · 52',
      motive: 'He had her shopping audited, and was about to cut up her cards.',
      alibi: 'Asleep since ten, with earplugs and a silk mask.',
    },
    nam: {
      name: 'Nam',
      role: 'The stepson · 27',
      motive: 'His stepfather had sold his motorbike and called it a life lesson.',
      alibi: 'In his room all night, playing games.',
    },
    long: {
      name: 'Counsel Long',
      role: 'Legal counsel · 45',
      motive: "He runs the family's money, and the auditors were due on Monday.",
      alibi: 'In the guest wing, reading a contract for pleasure.',
    },
    bao: {
      name: 'Chef Bao',
      role: 'Head chef · 48',
      motive: 'The victim had asked him for ketchup, twice, in front of guests.',
      alibi: 'In the kitchen until midnight, guarding a soup.',
    },
    hai: {
      name: 'Dr. Hai',
      role: 'Personal doctor · 58',
      motive: 'He had borrowed money for a clinic, and the clinic turned out to be a yacht.',
      alibi: 'In Saigon for the weekend, or so he says.',
    },
    mai: {
      name: 'Miss Mai',
      role: 'Private tutor · 31',
      motive: "She was owed six months' pay for French lessons, and he had learned one word.",
      alibi: 'Playing cards in the guardhouse, and losing.',
    },
  },
  clues: {
    A1: {
      title: 'Muddy Footprints',
      type: 'Evidence · Entry point',
      desc: 'SIZE 9, from the back door to the garage: AWAY from the study. The rain has half washed them out, and it stopped at 11:20 PM. None of them come back.',
    },
    A2: {
      title: 'The Open Window',
      type: 'Evidence · Window',
      desc: 'The study window was opened from the INSIDE. A strip of grey PINSTRIPE cloth hangs on the latch: somebody left in a hurry, and not quite whole.',
    },
    A3: {
      title: 'The Appointment Book',
      type: 'Evidence · Document',
      desc: "The last entry is for tonight, in the victim's own hand: “11:30 PM – L. Bring the BOOKS, not the excuses.”",
    },
    A4: {
      title: 'The Red Wine',
      type: 'Evidence · Murder weapon',
      desc: "One bottle, with enough poison for a small orchestra. Chef Bao's FINGERPRINTS are all over its neck, but the spilled powder lies ON TOP of them.",
    },
    A5: {
      title: 'The Study',
      type: 'Evidence · Crime scene',
      desc: 'The safe stands open, and the cash is all there. Only the folders marked AUDIT are gone. Who kills for paper?',
    },
    A6: {
      title: 'The Letter Opener',
      type: 'Evidence · Second weapon',
      desc: 'It went into his back AFTER he was dead, and the handle was wiped clean. Somebody calm wanted this to look like anger.',
    },
    B1: {
      title: 'The Early Night',
      type: 'Interview · A lie',
      desc: 'Madam Linh says she slept from ten. LIE: from 11:25 PM to midnight she sat at the gate and shared a bucket of FRIED CHICKEN with the delivery rider. She has written four vegan cookbooks.',
    },
    B2: {
      title: "The Stepson's Shoes",
      type: 'Interview · Clothing',
      desc: "The housekeeper: “Nam's sneakers were full of mud again. SIZE 9, nobody else here has feet like that, and guess who washes them.”",
    },
    B3: {
      title: 'Changed for Midnight',
      type: 'Interview · Clothing',
      desc: 'The gardener: “Counsel Long came to dinner in a grey PINSTRIPE suit, the only one in the house. At midnight he stood in the hall in GOLF clothes. It was dark.”',
    },
    B4: {
      title: "The Chef's Word",
      type: 'Interview · The wine',
      desc: 'Chef Bao: “I opened that bottle at 6 PM, for the sauce. We all ate the sauce, and we are all ALIVE.” Three kitchen helpers swear that he never left his soup after that.',
    },
    B5: {
      title: "The Doctor's Night Out",
      type: 'Interview · Alibi',
      desc: 'At 11:40 PM Dr. Hai came last in a karaoke contest in SAIGON, 300 km away, live on television. He would rather be a suspect.',
    },
    B6: {
      title: 'The Scream',
      type: 'Interview · Witness',
      desc: 'The night guard: “Miss Mai lost to me at cards from ten until 11:50 PM. Then she took him his TEA, and I heard the scream before the door had closed.”',
    },
  },
  story:
    "For six years <b>Counsel Long</b> had looked after the family's money, until a good part of it lived with him. On Monday the auditors would have noticed. So he came at 11:30 PM, as he was told, with the books and a little something for the wine.<br><br>He added the letter opener, to make it look like a family quarrel, packed the <b>audit folders</b> and left by the window, all but one strip of his suit. Golf clothes were the only other thing he had brought. He has asked for a lawyer; nobody in the house can recommend one.",
  chain: [
    'Dr. Hai was in Saigon, singing badly on television (B5) → <b>ruled out</b>.',
    'Miss Mai sat at the card table until 11:50 PM. When she brought the tea, he was already dead (B6) → <b>ruled out</b>.',
    "The size 9 footprints are Nam's (A1, B2). But they lead away from the study, before the murder, and don't come back → <b>not the killer's path</b>.",
    'Madam Linh lied about her sleep, but she was seen at the gate (B1) → <b>she was hiding dinner</b>, not a murder.',
    "Chef Bao's fingerprints are from 6 PM, when the wine was still wine. The poison came later, on top of them (A4, B4) → <b>cleared</b>.",
    "The cloth on the latch is from Counsel Long's suit (A2, B3), and the missing folders are what the auditors would have read on Monday (A5) → <b>the killer</b>.",
    'The victim was expecting “L.” at 11:30 PM (A3). Linh was at the gate, so it was <b>Long</b>.',
  ],
}
