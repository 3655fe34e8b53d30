/**
 * What a form changes of the record that it was filled from. Only that is sent: the rest may have changed on another
 * device since it was read, and would be set back.
 */
export const changedFields = <Form extends object>(
  now: Form,
  before: { [Name in keyof Form]?: unknown },
): Partial<Form> =>
  Object.fromEntries(
    Object.entries(now).filter(([name, value]) => value !== before[name as keyof Form]),
  ) as Partial<Form>
