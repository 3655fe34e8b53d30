/*
 * Builds the modals that ask for a star rating, some yes-or-no answers and a comment. A `Sort`
 * supplies what differs between them: texts, questions, field names and the request. Each `open`
 * starts with fresh state, which the buttons change through callbacks and `sendForm` reads when it
 * sends.
 */
import { element } from '../frame/dom.ts'
import { modalKind } from '../modal/kind.ts'
import { button, card, field, heading, textArea } from '../modal/parts.ts'
import { sendForm } from '../modal/send.ts'

/**
 * Null means not answered, and is sent as such.
 */
type Answer = boolean | null
/** The question, its field in the request, and the answer that it starts with. */
export type Question = [question: string, name: string, start: Answer]

interface Sort<Options, Feedback> {
  /** The layer's element id. */
  id: string
  order: number
  title: string
  about: (options: Options) => (Node | string)[]
  questions: Question[]
  /** The stars' field in the request. */
  rating: string
  send: (options: Options, feedback: Feedback) => Promise<unknown>
  log: string
}

/** Five stars; `choose` follows each choice. */
function stars(choose: (rating: number) => void) {
  // The handlers may use `all` inside its own `map`, since a click comes only after the list is
  // complete.
  const all = [1, 2, 3, 4, 5].map(n => {
    const star = button('★', 'quiet', () => {
      // `i` counts from 0 and `n` from 1: a click on the third star presses 0, 1 and 2 and
      // releases 3 and 4.
      for (const [i, other] of all.entries()) other.ariaPressed = String(i < n)
      choose(n)
    })
    star.className = 'star'
    star.ariaLabel = `${n} star`
    star.ariaPressed = 'false'
    return star
  })
  return element('div', 'stars', ...all)
}

function yesOrNo([question, , start]: Question, choose: (answer: boolean) => void) {
  const choices = [true, false].map(answer => {
    const chip = button(answer ? 'Yes' : 'No', 'quiet', () => {
      for (const other of choices) other.ariaPressed = String(other === chip)
      choose(answer)
    })
    chip.className = 'chip'
    // A start of null equals neither answer, so both chips begin released.
    chip.ariaPressed = String(start === answer)
    return chip
  })
  const row = element('div', 'question', element('span', '', question), ...choices)
  row.role = 'group'
  row.ariaLabel = question
  return row
}

/** A window global that asks how a date or a party was. */
export function feedbackModal<Options extends { onSubmitted?: () => void }, Feedback>(
  sort: Sort<Options, Feedback>,
) {
  // `Object.assign` returns the very object that `modalKind` made, so `open` sits beside `close`
  // and `_show` and can call them through `kind`.
  const kind = Object.assign(modalKind(sort.id, { id: sort.id, order: sort.order, atOnce: true }), {
    open(options: Options) {
      kind.close()
      let rating = 0
      const answers = Object.fromEntries(sort.questions.map(([, name, start]) => [name, start]))
      const comment = textArea(2, 500, 'Share your experience...')
      const submit = button('Submit', 'primary')
      // `update` is declared further down. That works because this callback runs on a click, after
      // `open` has finished.
      const rate = stars(n => {
        rating = n
        update()
      })
      const rows = sort.questions.map(question =>
        yesOrNo(question, answer => {
          answers[question[1]] = answer
        }),
      )
      const overall = element('div', 'group', element('span', 'label', 'Overall Rating'), rate)
      overall.role = 'group'
      overall.ariaLabel = 'Overall Rating'

      kind._show(
        card(
          [
            heading('star', sort.title, sort.about(options)),
            overall,
            element('div', 'questions', ...rows),
            field('Comment (optional)', comment),
          ],
          [button('Cancel', 'quiet', kind.close), submit],
        ),
      )
      const update = sendForm({
        modal: kind,
        button: submit,
        busy: 'Submitting...',
        // 0 stands for no stars chosen yet; the questions and the comment may stay open.
        ready: () => rating > 0,
        send() {
          // The answers are spread after the rating, so a question's name must differ from
          // `sort.rating` or it would overwrite it. A comment of mere spaces becomes null.
          const feedback = { [sort.rating]: rating, ...answers, comment: comment.value.trim() || null }
          return sort.send(options, feedback as Feedback)
        },
        done: () => 'Feedback submitted',
        after: () => options.onSubmitted?.(),
        refused: 'Failed to submit feedback',
        unreachable: 'Network error',
        log: sort.log,
      })
    },
  })
  return kind
}
