import { randomUUID } from 'node:crypto'
import { test as base, expect } from '../fixtures.ts'
import { type Account, Visitor } from './Visitor.ts'

interface Journey {
  language: string
  visitor: Visitor
  /** Somebody whom the service does not know yet. */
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
  // biome-ignore lint/correctness/noEmptyPattern: the runner reads from it that the fixture needs no other
  account: ({}, use) => use(newAccount()),
})

/** The same journeys for everybody, whatever language they read. */
function inEachLanguage(journeys: () => void) {
  for (const language of ['en', 'zh']) {
    test.describe(language, () => {
      test.use({ language })
      journeys()
    })
  }
}

export { expect, inEachLanguage, newAccount, test }
