import type { Options } from '@vitejs/plugin-vue'

export const vueOptions: Options = {
  /** Templates lose their comments: nobody needs to download them, and beside one, an element is no longer a root. */
  template: { compilerOptions: { comments: false } },
  features: {
    /**
     * Ties a component to its scoped styles. The app and the site are built at once, from different roots, and share
     * what the compiler has read: with the root's path in it, a control of `ui/` could lose its styles on either side.
     */
    componentIdGenerator: (path, source, isProduction, hash) =>
      hash(path.replace(/^(\.\.\/)+/, '') + (isProduction ? source : '')),
  },
}
