import { expect, type Locator, type Page } from '@playwright/test'
import { seededRandom } from '../../tools/art/garden/random.ts'
import { type Account, Visitor } from '../accounts/Visitor.ts'
import { picture } from '../composer/picture.ts'
import { Writer } from '../composer/Writer.ts'

/** What somebody does, with a number between 0 and 1 that decides on the rest. */
export interface Act {
  name: string
  chance: number
}

interface Word {
  text: string
  /** What was typed with it, and must be there as it was typed. */
  phrase: string
  /** The word before it in its note. */
  previous: string | undefined
}

/** Signs that mean something to Markdown or to the editor's rules, around the place of a word. */
const phrases = [
  'WORD',
  '14. January WORD',
  'WORD 1/2028',
  'Camp $45 WORD bus $12',
  'WORD 3*9,00 and 2*7,50',
  '~250 WORD ~300',
  'WORD 2^10 10^-3',
  '`a_b` WORD',
  'WORD snake_case_name C:\\temp',
  // No entity: the field that stands in for the loading editor takes Markdown.
  'WORD [x] <b> & Co.',
]

const upright = { width: 390, height: 844 }
const sideways = { width: 844, height: 390 }

/** Once somebody has signed in, the other tabs reload themselves, whatever people are doing there. */
function ignoreReload(error: Error) {
  if (!/navigation|ERR_ABORTED/.test(error.message)) throw error
}

const succeeds = (action: Promise<unknown>): Promise<boolean> =>
  action.then(
    () => true,
    () => false,
  )

const isShown = (target: Locator) => succeeds(target.waitFor({ timeout: 2000 }))

/** Somebody who writes notes through all that happens. Each word is written once. */
export class Life {
  page: Page
  /** Without those that were deleted. */
  readonly words: Word[] = []
  /** The names of the files that were added. */
  readonly pictures: string[] = []
  readonly #account: Account
  #written = 0
  #added = 0
  #hasJustWritten = false

  constructor(page: Page, account: Account) {
    this.page = page
    this.#account = account
  }

  get visitor() {
    return new Visitor(this.page, 'en')
  }

  get writer() {
    return new Writer(this.visitor)
  }

  async perform({ name, chance }: Act) {
    const mayDelete = this.#hasJustWritten
    this.#hasJustWritten = false
    if (name !== 'deleteWord' || mayDelete) await acts[name]?.(this, chance).catch(ignoreReload)
    // People see what has become of it before they go on, such as a dialog that still fades out.
    await this.page.waitForTimeout(200)
    await succeeds(
      this.page.locator('[role="dialog"][data-ending-style]').waitFor({ state: 'detached', timeout: 2000 }),
    )
    await this.signInAgain()
  }

  /** Once the page asks for it. */
  async signInAgain() {
    const name = this.visitor.field('username-or-email')
    if (!(await name.isVisible())) return
    await this.reconnect()
    const { email, password } = this.#account
    // The form goes by itself once another tab has signed in.
    await Promise.race([succeeds(this.visitor.signIn(email, password)), name.waitFor({ state: 'hidden' })])
    await name.waitFor({ state: 'hidden' })
  }

  async reconnect() {
    const context = this.page.context()
    await context.setOffline(false)
    await context.unrouteAll({ behavior: 'ignoreErrors' })
  }

  /** Presses what is there, unless something covers it. */
  async press(target: Locator): Promise<boolean> {
    if (!(await target.isVisible())) return false
    return succeeds(target.click({ timeout: 2000 }))
  }

  /** The text around the caret. */
  writtenText(): Promise<string | undefined> {
    return this.page.evaluate(() => {
      const { activeElement: field } = document
      if (field instanceof HTMLTextAreaElement) return field.value
      return field instanceof HTMLElement && field.matches('[data-slate-editor]')
        ? field.textContent
        : undefined
    })
  }

  async isWriting(): Promise<boolean> {
    return (await this.writtenText()) !== undefined
  }

  /** Goes on where the caret is, or else at the end of the topmost text. */
  async write() {
    const { keyboard } = this.page
    if (!(await this.isWriting())) {
      const field = this.page.locator('[data-slate-editor][contenteditable="true"], .stand-in-field').last()
      if (!(await field.isVisible()) && (await this.press(this.writer.newNote))) await isShown(field)
      if (!(await this.press(field))) return
    }
    await keyboard.press('ControlOrMeta+End')
    const previous = (await this.writtenText())?.match(/w\d+x/g)?.at(-1)
    this.#written += 1
    const text = `w${this.#written}x`
    const phrase = (phrases[this.#written % phrases.length] ?? 'WORD').replace('WORD', text)
    await keyboard.type(`${phrase} `)
    // While changes are being saved, the editor takes no letters, and people see that.
    if (!(await this.writtenText())?.includes(text)) return
    this.words.push({ text, phrase, previous })
    this.#hasJustWritten = true
  }

  async deleteWord() {
    const { phrase = '' } = this.words.pop() ?? {}
    // The signs around code are not in the text.
    for (const _ of `${phrase.replaceAll('`', '')} `) await this.page.keyboard.press('Backspace')
  }

  async beginTask() {
    if (!(await this.isWriting())) return
    await this.page.keyboard.press('Enter')
    await this.page.keyboard.type('[] ')
  }

  async addPicture() {
    const { page, visitor } = this
    this.#added += 1
    const name = `p${this.#added}p.png`
    if (!(await this.press(visitor.button('upload-file').last()))) return
    const choosing = page.waitForEvent('filechooser', { timeout: 2000 }).catch(() => undefined)
    await this.press(page.getByRole('menuitem', { name: visitor.text('upload-as-attachment') }))
    await (await choosing)?.setFiles(picture(name))
    const tile = page.getByRole('button', { name: `${visitor.text('preview')} · ${name}` })
    if (await isShown(tile)) this.pictures.push(name)
  }

  /** Each tab shows the topmost note, and gets another word for it. */
  async editInTwoTabs() {
    if (this.page.context().pages().length > 2) return
    const first = this.page
    await this.chooseForNote('edit', 0)
    await this.openTab()
    await isShown(this.page.getByRole('article').first())
    await this.chooseForNote('edit', 0)
    await this.write()
    await this.page.waitForTimeout(500)
    this.page = first
    await first.bringToFront()
    await this.write()
  }

  async chooseForNote(command: string, chance: number) {
    const notes = this.page.getByRole('article')
    const note = notes.nth(Math.floor(chance * (await notes.count())))
    await this.press(note.getByRole('button', { name: this.visitor.text('more'), exact: true }))
    await this.press(this.page.getByRole('menuitem', { name: this.visitor.text(command), exact: true }))
  }

  async openList(links: string, chance: number) {
    const lists = this.page.locator(links)
    const count = await lists.count()
    const chosen = lists.nth(Math.floor(chance * count))
    // Where a phone hides them, they get the click all the same. One may have gone meanwhile.
    if (count > 0) await chosen.dispatchEvent('click', {}, { timeout: 2000 }).catch(() => {})
  }

  async openTab() {
    const context = this.page.context()
    await context.setOffline(false)
    this.page = await context.newPage()
    await this.page.goto('/')
  }

  /** As people do: `close` alone doesn't tell the page that it ends. */
  async closeTab() {
    const { page } = this
    // A page that reloads itself, as for another user, interrupts this, and so does the first try the second.
    await expect(() => page.goto('about:blank')).toPass()
    const [other] = page
      .context()
      .pages()
      .filter((tab) => tab !== page)
    if (!other) await this.openTab()
    else this.page = other
    await page.close()
  }
}

const acts: Record<string, (life: Life, chance: number) => Promise<unknown>> = {
  write: (life) => life.write(),
  deleteWord: (life) => life.deleteWord(),
  pressEnter: async (life) => (await life.isWriting()) && life.page.keyboard.press('Enter'),
  send: async (life) => (await life.isWriting()) && life.writer.send(),
  pressEscape: ({ page }) => page.keyboard.press('Escape'),
  openDialog: (life) => life.press(life.writer.newNote),
  openFullScreen: (life) => life.press(life.visitor.button('fullscreen').last()),
  editNote: (life, chance) => life.chooseForNote('edit', chance),
  archiveNote: (life, chance) => life.chooseForNote('archive', chance),
  restoreNote: async (life, chance) => {
    await life.openList('a[href="/archived"]', 0)
    await life.page.waitForTimeout(500)
    await life.chooseForNote('recovery', chance)
  },
  editInTwoTabs: (life) => life.editInTwoTabs(),
  addPicture: (life) => life.addPicture(),
  beginTask: (life) => life.beginTask(),
  tickTask: async (life, chance) => {
    const tasks = life.page.getByRole('article').getByRole('checkbox')
    await life.press(tasks.nth(Math.floor(chance * (await tasks.count()))))
  },
  turnPhone: ({ page }) => page.setViewportSize(page.viewportSize()?.width === 390 ? sideways : upright),
  widen: ({ page }) => page.setViewportSize({ width: 1280, height: 800 }),
  openList: (life, chance) =>
    life.openList('a[href="/"], a[href="/all"], a[href="/notes"], a[href="/archived"]', chance),
  goBack: async ({ page }) => {
    await page.context().setOffline(false)
    await page.goBack()
    if (!page.url().startsWith('http')) await page.goto('/')
  },
  wait: ({ page }, chance) => page.waitForTimeout(chance * 3000),
  reload: async ({ page }) => {
    await page.context().setOffline(false)
    await page.reload()
  },
  openTab: async (life) => life.page.context().pages().length < 3 && life.openTab(),
  changeTab: async (life, chance) => {
    const tabs = life.page.context().pages()
    life.page = tabs[Math.floor(chance * tabs.length)] ?? life.page
    await life.page.bringToFront()
  },
  closeTab: (life) => life.closeTab(),
  endSession: ({ page }) => page.context().clearCookies(),
  loseAnswer: ({ page }) =>
    page.route(
      /note\.(create|update)/,
      async (route) => {
        await route.fetch()
        // The page may have gone meanwhile.
        await route.abort().catch(() => {})
      },
      { times: 1 },
    ),
  loseService: ({ page }) => page.context().route(/\/(trpc|api)\//, (route) => route.abort()),
  findService: ({ page }) => page.context().unrouteAll({ behavior: 'ignoreErrors' }),
  loseConnection: ({ page }) => page.context().setOffline(true),
  findConnection: ({ page }) => page.context().setOffline(false),
}

const often = [
  'write',
  'write',
  'write',
  'write',
  'write',
  'write',
  'send',
  'send',
  'beginTask',
  'addPicture',
  'wait',
  'wait',
  'findService',
  'findConnection',
]

export function randomLife(seed: number, length = 30): Act[] {
  const next = seededRandom(seed)
  const names = [...often, ...Object.keys(acts)]
  return Array.from({ length }, () => ({
    name: names[Math.floor(next() * names.length)] ?? 'write',
    chance: Math.round(next() * 100) / 100,
  }))
}
