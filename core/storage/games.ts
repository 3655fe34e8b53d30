/** Keys of local storage for games. Beside these, each game has its own for sound, picture and bests. */
export const gameKeys = {
  /** The running quick-match search, as JSON. */
  quickMatch: 'lu_qm_open',
  /** Id of the match that one of the tabs went to last. */
  enteredMatch: 'lu_match_entered',
  /** The challenges that were sent from this device, as JSON. */
  sentHere: 'lu_challenges_sent',
  /** Of the tab: id of the challenge that was accepted here last. */
  takenUp: 'lu_challenge_taken',
  /** The room for several players that the person is in, as JSON. */
  room: 'lu_game_room',
  /** How far the person has come in their match, as JSON. */
  matchRun: 'lu_match_run',
  /** Ids of the matches that the person has finished without knowing how they ended, as JSON. */
  awaitedResults: 'lu_match_results',
  /** "1" muted, "0" not. */
  muted: 'gameAudioMuted',
  /** Quality level of the picture, "0" the lightest. */
  quality: 'gamePerfLevel',
  raceMuted: 'iframeMuted',
} as const
