/** Where the built trees go. Set `OUT` to build and serve beside others who work in the same folder. */
export const OUT = process.env.OUT ?? 'dist'
