import { expect, type Page } from '@playwright/test'
import type { Visitor } from '../accounts/Visitor.ts'

/** The text of the note that is open. */
export const openText = (page: Page) => page.getByRole('dialog').locator('[data-slate-editor]').first()

/** Opens a note of the list for writing, as people do on their device. */
export async function openNote(visitor: Visitor, text: string) {
  const { page } = visitor
  const note = page.getByRole('article').filter({ hasText: text })
  await expect(note).toBeVisible()
  if (!visitor.isOnPhone) await note.getByText(text).dblclick()
  else {
    await note.getByRole('button', { name: visitor.text('more'), exact: true }).click()
    await page.getByRole('menuitem', { name: visitor.text('edit'), exact: true }).click()
  }
  await expect(openText(page)).toBeFocused()
}
