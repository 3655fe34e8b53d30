import type { Component } from 'vue'

/**
 * One subject of the page of examples. To add one, write `subjects/<name>.ts` whose default export is a Subject;
 * it shows at `/local/examples/#<name>`. The shared modules it needs stand in the set `examples` of
 * `web/module-sets.ts`.
 */
export interface Subject {
  title: string
  /** What a press of each button does. The page tells what the action returns, or rejects with. */
  buttons?: Record<string, () => unknown>
  /** Widgets that stand on the page by themselves. */
  widgets?: Component
}
