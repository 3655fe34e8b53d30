/*
 * Builds the user agreement from fixed wording and the details of the company that runs the
 * service. The company's name, seat and mail addresses flow from the parameters into the sentences
 * that need them, and section 21 gathers them all once more as the contact list. `Company`
 * requires every kind of address, so leaving one out fails the type check instead of printing
 * "undefined". Where a section has `bullets`, its `paras` lead into them and its `after` closes
 * them, so they make sense only in that order. In those lists the last but one bullet ends in
 * "and" or "or", which a new last bullet would break.
 */
import type { Company, PolicySection } from './section.ts'

/**
 * Section 1 tells people that the version they accepted is recorded, so this line belongs with the
 * wording and changes by hand when that does. The same goes for the section numbers that sentences
 * below mention. Section 13 lists "3, 8, 9, 11 and 14 to 21" as staying in force, and section 19
 * points to section 3. With a new section put in after 10, the old 11 becomes 12 and the old 14 to
 * 21 become 15 to 22, so section 13 would have to read "3, 8, 9, 12 and 15 to 22".
 */
export const TERMS_VERSION = 'Version 2.0 · Effective August 14, 2026'

/** The user agreement. */
export const termsOf = ({ name, seat, mail }: Company, privacyMail: string): PolicySection[] => [
  {
    n: 1,
    title: 'Acceptance of This Agreement',
    paras: [
      `This agreement is between you and ${name} ("Lumora", "we"). You accept it by checking the acceptance box when you register, by tapping "I Agree" when you first sign in with Google, Facebook or Apple, or by using the service. The Privacy Policy, the Biometric Data Policy and the Safety Tips are part of it.`,
      'You agree to enter into this agreement and to receive notices electronically. We record when, how and in which version you accepted it.',
      'This agreement applies in the United States, the District of Columbia and the US territories.',
      'If we change it materially, we ask for your acceptance again in the app or tell you by e-mail at least 30 days before the change takes effect.',
    ],
  },
  {
    n: 2,
    title: 'Eligibility',
    paras: ['By using Lumora you warrant that:'],
    bullets: [
      'you are at least 18 years old;',
      'you can enter into a binding contract;',
      'you are not required to register as a sex offender anywhere;',
      'you have never been convicted of a violent or sexual crime, or of a felony that would put other members at risk;',
      'no law or sanction bars you from using the service; and',
      'we have not banned you before, and you have no second account.',
    ],
    after: [
      'We may check at any time whether you are eligible, for instance by asking you to verify yourself.',
    ],
  },
  {
    n: 3,
    title: 'Safety Disclosures — No Background Checks',
    paras: [
      'LUMORA DOES NOT CONDUCT CRIMINAL BACKGROUND SCREENINGS OF ITS MEMBERS. We do not search criminal records or sex offender registers. State laws on online dating safety require us to tell you so.',
      'A verified badge says that a check was passed. It does not guarantee who somebody is, what they want or how they will behave.',
      'You are responsible for your own safety. Read the Safety Tips in the app before you meet anybody.',
      'Never send money, gift cards, cryptocurrency or financial details to somebody whom you met here.',
      'Lumora is no emergency service. If you are in danger, call 911 or your local emergency number.',
    ],
  },
  {
    n: 4,
    title: 'Your Account',
    paras: [
      `Keep your password and your devices safe: you are responsible for what happens through your account. If somebody else has used it, tell us at once at ${mail.security}.`,
      'Every person may have one account. It is yours alone and cannot be passed on.',
      'Your data must be true, and the photos must show you. You can delete your account in Settings at any time; that is permanent.',
    ],
  },
  {
    n: 5,
    title: 'Identity Verification & Biometric Data',
    paras: [
      'You can verify yourself by a liveness check, which we run ourselves, and by a check of your government ID, which an outside provider runs for us. Both are optional, but some features need them.',
      'Before any biometric data is collected, we ask for your separate consent. The Biometric Data Policy tells what is collected and when it is destroyed. We never sell biometric data.',
    ],
  },
  {
    n: 6,
    title: 'Community Rules & Prohibited Conduct',
    paras: ['You must not:'],
    bullets: [
      'use Lumora as a minor, or contact, sexualise or exploit minors;',
      'pretend to be somebody else, or use photos of other people;',
      'ask other members for money, loans, gift cards or cryptocurrency;',
      'run romance, investment or any other scams;',
      'offer or look for sex for money, or human trafficking of any kind;',
      'harass, threaten, stalk or demean anybody;',
      'share content that is unlawful, or sexually explicit without being asked for;',
      'record, photograph or publish calls, chats or live sessions without the consent of everybody in them;',
      'make or share deepfakes or other faked images, voices or videos of real people;',
      'use bots or scripts, or collect data from the service;',
      'fake your location, or come back after a ban;',
      'advertise or promote anything unasked; or',
      'break any law, or help others to do so.',
    ],
    after: [
      'If you break these rules, we may remove content, limit features, lower your trust score, suspend or ban you, and report you to the authorities.',
    ],
  },
  {
    n: 7,
    title: 'Non-Consensual Intimate Imagery & Sextortion',
    paras: [
      'Sharing intimate images of somebody without their consent, or threatening to, is forbidden, whether the images are real or made by a computer. Whoever does it is banned for good.',
      `Report it in the app or to ${mail.safety}. Once a report is verified, we remove the images within 48 hours.`,
      'We preserve the evidence and cooperate with law enforcement.',
    ],
  },
  {
    n: 8,
    title: 'User Content & License',
    paras: [
      'What you post stays yours. You grant us a worldwide, non-exclusive, royalty-free license to host, store, adapt and show it, only as far as we need that to run, protect and improve the service. It ends when you delete the content, apart from copies that others have received or that the law makes us keep.',
      'We may screen content, by people and by machines, to find scams, abuse and breaches of this agreement.',
      'We do not train artificial intelligence models on your content unless you have separately opted in to that.',
    ],
  },
  {
    n: 9,
    title: 'Interactive Service; No Duty to Monitor',
    paras: [
      'Lumora is an interactive computer service. Members provide the content, and they alone are responsible for it.',
      'We offer safety tools and may act on what they find. That does not create a duty to monitor members, messages or meetings.',
    ],
  },
  {
    n: 10,
    title: 'Calls & Live Sessions',
    paras: [
      'Calls are encrypted on their way. We log who called whom, when and for how long; we do not record what is said or shown.',
      'You may record a call or a live session only if everybody in it has agreed.',
      'A live session is public to everybody in the audience that its host has chosen. Show and say only what they may see.',
    ],
  },
  {
    n: 11,
    title: 'Virtual Items & Coins',
    paras: [
      'Coins, gifts and roses are a limited license that we can revoke. They are not property, have no cash value and cannot be exchanged for money. Points that you earn when others send you gifts are different: you can cash them out under the conditions that the app shows, which include tax information.',
      'All purchases are final, unless the law says otherwise.',
      'No item buys you a better rank or more visibility in discovery. The rose leaderboard counts the roses that people receive from others.',
    ],
  },
  {
    n: 12,
    title: 'Subscriptions, Billing & Auto-Renewal',
    paras: [
      'Where we offer a subscription, you buy it through the app store of your phone, which bills you under its own terms.',
      'A subscription renews automatically for the same period and price until you cancel it, at least 24 hours before the period ends, in the settings of your app store. Deleting the app or your account does not cancel it.',
      'A free trial becomes a paid subscription unless you cancel it before it ends. We tell you about a new price in advance, and you can cancel before it applies.',
      `The law of your state may give you a right to cancel and to get your money back. To use it, write to ${mail.billing} or cancel through the app store.`,
    ],
  },
  {
    n: 13,
    title: 'Termination & Survival',
    paras: [
      `You can end this agreement at any time by deleting your account. We can suspend or end your access if you break the agreement or put others at risk. You can appeal against a moderation decision within 30 days: write to ${mail.appeals}.`,
      'Sections 3, 8, 9, 11 and 14 to 21 stay in force after the agreement has ended.',
    ],
  },
  {
    n: 14,
    title: 'Disclaimers of Warranties',
    paras: [
      'THE SERVICE IS PROVIDED "AS IS" AND "AS AVAILABLE". AS FAR AS THE LAW ALLOWS, WE GIVE NO WARRANTIES, EXPRESS OR IMPLIED, INCLUDING THOSE OF MERCHANTABILITY, FITNESS FOR A PURPOSE AND NON-INFRINGEMENT. WE DO NOT WARRANT THAT THE SERVICE IS UNINTERRUPTED, SAFE OR FREE OF FAULTS, OR THAT YOU WILL FIND A MATCH.',
    ],
  },
  {
    n: 15,
    title: 'Limitation of Liability; Assumption of Risk',
    paras: [
      'Meeting people carries risks. You assume those risks, online and in person, as far as the law allows.',
      'AS FAR AS THE LAW ALLOWS, WE ARE NOT LIABLE FOR INDIRECT, INCIDENTAL, SPECIAL, CONSEQUENTIAL OR PUNITIVE DAMAGES, NOR FOR WHAT MEMBERS DO. OUR TOTAL LIABILITY IS LIMITED TO THE GREATER OF 100 US DOLLARS AND WHAT YOU PAID US IN THE 12 MONTHS BEFORE THE CLAIM AROSE.',
      'Nothing here limits liability that cannot be limited by law, such as for gross negligence, willful misconduct or fraud.',
    ],
  },
  {
    n: 16,
    title: 'Dispute Resolution — Arbitration & Class Action Waiver',
    paras: [
      `Talk to us first. Before either of us starts a case, the one who complains sends the other a written notice of the dispute, and both try to settle it for 60 days. Send yours to ${mail.legal}.`,
      'What cannot be settled that way is decided by binding individual arbitration before a neutral arbitrator, under the consumer rules of a national arbitration provider and the Federal Arbitration Act, not by a court.',
      'Exceptions: either of us may go to a small claims court, or ask a court to stop the misuse of intellectual property. Claims of sexual assault or sexual harassment may always be brought to a court.',
      'CLASS ACTION WAIVER: YOU AND WE MAY BRING CLAIMS ONLY INDIVIDUALLY, NOT AS A PLAINTIFF OR MEMBER OF A CLASS, COLLECTIVE OR REPRESENTATIVE ACTION.',
      'JURY WAIVER: YOU AND WE GIVE UP THE RIGHT TO A TRIAL BY JURY.',
      'If 25 or more similar claims are filed by the same or coordinated counsel, they are decided in groups, one after the other. Deadlines stand still for the claims that wait.',
      'A court, not the arbitrator, decides whether this section is valid and whether it covers a dispute. If the class action waiver does not hold for a claim, that claim goes to a court.',
      `You can opt out of arbitration within 30 days after you first accepted this agreement: write to ${mail.arbitration} from the e-mail address of your account and say that you opt out. Nothing else changes for you.`,
    ],
  },
  {
    n: 17,
    title: 'Indemnification',
    paras: [
      'As far as the law allows, you will indemnify us against claims of third parties that arise from your content, your conduct or your breach of this agreement. That does not cover what we have caused ourselves.',
    ],
  },
  {
    n: 18,
    title: 'Governing Law & Venue',
    paras: [
      `The law of the state in which we have our seat (${seat}) applies, without its conflict-of-law rules, and its courts decide what is not arbitrated. As a consumer you keep the protection that the law of your home state gives you.`,
    ],
  },
  {
    n: 19,
    title: 'State & Territory Notices',
    paras: [
      `California: you, the buyer, may cancel a subscription without penalty or obligation until midnight of the third business day after the day you bought it: write to ${mail.billing}. If you die or become disabled before it ends, the part that was not used is refunded.`,
      'New York: you may cancel a subscription within three business days. The Safety Tips in the app are the safety notice that New York law requires.',
      'New Jersey and other states with laws on online dating safety: we do not conduct criminal background screenings. Section 3 tells more.',
      'Puerto Rico, the US Virgin Islands, Guam, American Samoa and the Northern Mariana Islands: this agreement applies as far as the law there allows.',
    ],
  },
  {
    n: 20,
    title: 'Miscellaneous',
    paras: [
      'Apple and Google are third-party beneficiaries of this agreement for the app that you got from their stores, but are not responsible for it. This is the entire agreement between us. If a part of it is invalid, the rest stays in force. We may assign it; you may not. Neither of us is liable for what lies beyond reasonable control. We send notices to the e-mail address of your account or in the app. You will follow the export laws of the United States.',
    ],
  },
  {
    n: 21,
    title: 'DMCA & Contact',
    paras: [
      `If something on Lumora infringes your copyright, send a notice under the Digital Millennium Copyright Act to ${mail.dmca}. Name the work and the place where we find the copy, give your contact data and your signature, and state in good faith, under penalty of perjury, that you may act for the owner.`,
      `Legal questions: ${mail.legal}. Arbitration opt-out: ${mail.arbitration}. Safety: ${mail.safety}. Privacy: ${privacyMail}. Billing: ${mail.billing}. Appeals: ${mail.appeals}. Security: ${mail.security}. By mail: ${name}, Legal Department, ${seat}.`,
    ],
  },
]
