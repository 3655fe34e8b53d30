export type Tone = 'pink' | 'red' | 'amber' | 'green' | 'blue' | 'purple' | 'orange'

/** One thing to know: an icon, a short title and a sentence or two. */
export interface Point {
  icon: string
  tone?: Tone
  title: string
  text: string
}
