/** A numbered section of a legal text, in the order in which it is read. */
export interface PolicySection {
  n: number
  title: string
  paras: string[]
  bullets?: string[]
  after?: string[]
}
