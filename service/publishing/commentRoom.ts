import { sql } from 'kysely'
import { refusal } from '../http/refusal.ts'

/** Characters of all comments in one place, as everybody who opens it gets them, and characters and comments of one person. */
const most = { together: 5_000_000, own: 2_000_000, ownComments: 200 }

/** Characters that a comment has beside its text, such as its author's name and picture. */
const besideText = 300

/** What to select from the other comments in one place, for `requireRoom`. */
export const commentTotals = (userId: string, text: 'content' | 'body') => {
  const length = sql`length(${sql.ref(text)}) + ${besideText}`
  return [
    sql<number>`total(${length})`.as('together'),
    sql<number>`total(iif(ownerId = ${userId}, ${length}, 0))`.as('own'),
    sql<number>`total(ownerId = ${userId})`.as('ownComments'),
  ] as const
}

/** Refuses another comment where there are too many. Authors may have to answer any number of readers. */
export function requireRoom({ together, own, ownComments }: typeof most, isAuthor: boolean) {
  if (!isAuthor && (own >= most.own || ownComments >= most.ownComments)) {
    throw refusal('You have written too much here. Delete some of your comments first.')
  }
  if (together >= most.together) throw refusal('There are too many comments here for another one.')
}
