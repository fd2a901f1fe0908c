import { isInvisible } from '../../isInvisible.ts'

const mostCharacters = 120

/**
 * Returns the title of an App's entry as people see it. It stands before the App's own words, and older releases may have
 * titles that are invisible, or so long that they hide what follows.
 */
export const shownTitle = (title: string, appId: string): string =>
  isInvisible(title) ? appId : [...title].slice(0, mostCharacters).join('')
