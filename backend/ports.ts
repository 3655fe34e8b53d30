/** What stands at which port of a developer's machine; `none` is the API alone. */
export const ports = { site: 8080, none: 8000, app: 5173 }
