export { sameSession } from '#core/page/same-session.ts'
