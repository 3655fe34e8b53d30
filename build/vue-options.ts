/** Templates lose their comments: nobody needs to download them, and beside one, an element is no longer a root. */
export const vueOptions = { template: { compilerOptions: { comments: false } } }
