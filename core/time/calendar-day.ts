/** "2026-03-02" is that day wherever it is read. By itself, the browser takes it for midnight in Greenwich. */
export const calendarDay = (day: string): Date => new Date(day.length === 10 ? `${day}T00:00` : day)
