/*
 * Maps reasons for a refusal to sentences; a reason without an entry gives undefined, so readers
 * need a fallback.
 */
import type { CallRejectReason } from '../records/calls.ts'

/**
 * Three reasons share this text, so the caller can't tell a block from a privacy setting.
 */
const notAccepting = 'This user is not accepting calls right now.'
const matchesOnly = 'This user only takes calls from matches. Match with them first.'

/** Why a call was refused, as its caller is told. */
export const refusalTexts: Partial<Record<CallRejectReason, string>> = {
  privacy_matches_only: matchesOnly,
  not_matched: matchesOnly,
  privacy_nobody: notAccepting,
  call_blocked: notAccepting,
  unavailable: notAccepting,
  not_friends: "Calls unlock when you match — like each other's profiles first.",
  timeout: 'No answer.',
}
