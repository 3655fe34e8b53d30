import type { IdDocumentType } from '#core/records/verification.ts'
import { reviewOf } from '#core/verification/review.ts'

interface DocumentKind {
  value: IdDocumentType
  label: string
  icon: string
  /** What is photographed, with one photo and with two. */
  front: string
  both: string
  /** The back says something, too. */
  hasBack: boolean
}

export const documents: DocumentKind[] = [
  {
    value: 'passport',
    label: 'Passport',
    icon: 'flight',
    front: 'International passport, photo page',
    both: 'International passport, photo page',
    hasBack: false,
  },
  {
    value: 'drivers_license',
    label: "Driver's License",
    icon: 'directions_car',
    front: "Front side of your driver's license",
    both: "Front and back of your driver's license",
    hasBack: true,
  },
  {
    value: 'national_id',
    label: 'National ID Card',
    icon: 'badge',
    front: 'Government-issued national ID, front side',
    both: 'Government-issued national ID, front and back',
    hasBack: true,
  },
]
export const documentOf = (type: IdDocumentType | null) => documents.find(({ value }) => value === type)

export type ReviewState = 'approved' | 'pending' | 'rejected' | 'not_started'

/** How the review of a document stands, by any of the backend's words. */
export const readState = (reply: { status?: unknown } | null | undefined): ReviewState =>
  reviewOf(reply?.status) ?? 'not_started'

const MAX_BYTES = 10 * 1024 * 1024

/** Why a file can't be sent as a photo of a document, in words for the person. */
export function photoFault({ type, size }: Pick<File, 'type' | 'size'>): string | undefined {
  if (!type.startsWith('image/')) return 'Please select an image file'
  if (size > MAX_BYTES) return 'Image must be under 10 MB'
}
