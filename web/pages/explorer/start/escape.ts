import { closeBulkDialog } from '../bulk/dialogs.ts'
import { closeMatchCelebration, match } from '../deck/match.ts'
import { closeMobileFilters } from '../filters/sheet.ts'
import { callPrivacy } from '../person/call-privacy.ts'
import { closeProfileModal } from '../person/profile.ts'
import { state } from '../state.ts'

/** What Escape closes wherever the focus is: the first that is open. No other layer of the page is among them. */
const layers: [isOpen: () => unknown, close: () => void][] = [
  [
    () => callPrivacy.isOpen,
    () => {
      callPrivacy.isOpen = false
    },
  ],
  [() => state.showMobileFilters, closeMobileFilters],
  [() => state.bulkDialog, closeBulkDialog],
  [() => match.celebration, closeMatchCelebration],
  [() => state.selectedProfile, closeProfileModal],
]

/** A modal that all pages share lies above them, and closes by itself. */
const isCovered = () => !!document.querySelector('.lu-modal:not([hidden], .dialog-layer)')

export function onEscape({ key }: KeyboardEvent) {
  if (key === 'Escape' && !isCovered()) layers.find(([isOpen]) => isOpen())?.[1]()
}
