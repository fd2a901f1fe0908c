import type { Locator, Page } from '@playwright/test'
import type { Visitor } from '../accounts/Visitor.ts'
import type { picture } from './picture.ts'

/** Drives the composer. */
export class Writer {
  readonly visitor: Visitor
  readonly page: Page

  constructor(visitor: Visitor) {
    this.visitor = visitor
    this.page = visitor.page
  }

  /** The topmost editor: the last one opened. */
  get text(): Locator {
    return this.page.locator('[data-slate-editor][contenteditable="true"]').last()
  }

  /** The round button. It also says whether unsent text waits. */
  get newNote(): Locator {
    return this.page.getByRole('button', { name: this.visitor.text('new-note') })
  }

  /** Opens the composer for new notes: at the head of the feed, or in a sheet on phones. */
  async begin() {
    if (this.visitor.isOnPhone) await this.newNote.click()
    await this.text.click()
  }

  async write(...lines: string[]) {
    await this.begin()
    for (const [index, line] of lines.entries()) {
      if (index > 0) await this.page.keyboard.press('Enter')
      await this.page.keyboard.type(line)
    }
  }

  /** Picks files through an item of the upload menu. */
  async addFiles(way: string, ...files: ReturnType<typeof picture>[]) {
    await this.visitor.button('upload-file').last().click()
    const choosing = this.page.waitForEvent('filechooser')
    await this.page.getByRole('menuitem', { name: this.visitor.text(way) }).click()
    await (await choosing).setFiles(files)
  }

  send() {
    return this.page.keyboard.press('ControlOrMeta+Enter')
  }

  /** What the device has of new notes, in all windows. */
  storedText(): Promise<string> {
    return this.page.evaluate(() =>
      Object.entries(localStorage)
        .filter(([key]) => key.startsWith('createModeNote'))
        .map(([, text]) => text)
        .join(),
    )
  }

  card(text: string): Locator {
    return this.page.getByRole('article').filter({ hasText: text })
  }

  async choose(card: Locator, command: string) {
    await card.getByRole('button', { name: this.visitor.text('more'), exact: true }).click()
    await this.page.getByRole('menuitem', { name: command, exact: true }).click()
  }
}
