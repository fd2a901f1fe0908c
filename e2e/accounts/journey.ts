import { randomUUID } from 'node:crypto'
import { test as base, expect } from '../fixtures.ts'
import { type Account, Visitor } from './Visitor.ts'

interface Journey {
  language: string
  visitor: Visitor
  /** Not registered yet. */
  account: Account
}

const newAccount = (): Account => ({
  email: `${randomUUID().slice(0, 8)}@example.com`,
  password: 'correct horse',
})

const test = base.extend<Journey>({
  language: ['en', { option: true }],
  locale: ({ language }, use) => use(language),
  visitor: ({ page, language }, use) => use(new Visitor(page, language)),
  // biome-ignore lint/correctness/noEmptyPattern: the runner derives a fixture's dependencies from this pattern
  account: ({}, use) => use(newAccount()),
})

/** Runs the journeys in English and in Chinese. */
function inEachLanguage(journeys: () => void) {
  for (const language of ['en', 'zh']) {
    test.describe(language, () => {
      test.use({ language })
      journeys()
    })
  }
}

export { expect, inEachLanguage, newAccount, test }
