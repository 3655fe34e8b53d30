/** A numbered section of a legal text, in the order in which it is read. */
export interface PolicySection {
  n: number
  title: string
  paras: string[]
  bullets?: string[]
  after?: string[]
}

/** Who runs the service, and where to write to them about what. */
export interface Company {
  name: string
  seat: string
  mail: Record<'legal' | 'arbitration' | 'dmca' | 'safety' | 'security' | 'billing' | 'appeals', string>
}
