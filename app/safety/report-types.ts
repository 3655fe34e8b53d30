import type { ReportType } from '#core/records/reports.ts'

/** What people report others for, in the order in which it is offered. */
export const reportTypes: [type: ReportType, label: string][] = [
  ['Scam', 'Scam / Fraud'],
  ['Catfish', 'Catfish / Fake'],
  ['Harassment', 'Harassment'],
  ['FakePhotos', 'Fake Photos'],
  ['NoShow', 'No-Show'],
  ['Other', 'Other'],
]
