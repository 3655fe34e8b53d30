/** Where the built trees go. Set `OUT` to build and serve beside others who work in the same folder. */
// An empty one counts as none: the build would take the sources in app/ for its output and clear them away.
export const OUT = process.env.OUT || 'dist'
