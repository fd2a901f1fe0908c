import { readFileSync } from 'node:fs'
import type { Download, Page } from '@playwright/test'
import { unzipSync, type Zippable, zipSync } from 'fflate'
import type { Visitor } from '../accounts/Visitor.ts'

/** Presses the button on the page of the export. */
export async function exportNotes(visitor: Visitor): Promise<Download> {
  const download = visitor.page.waitForEvent('download')
  await visitor.page
    .locator('[data-settings-card]')
    .getByRole('button', { name: visitor.text('export') })
    .click()
  return download
}

export const filesIn = async (archive: Download) =>
  unzipSync(new Uint8Array(readFileSync(await archive.path())))

export const archive = (files: Zippable) => ({
  name: 'notes.zip',
  mimeType: 'application/zip',
  buffer: Buffer.from(zipSync(files)),
})

export type Archive = ReturnType<typeof archive> | string

/** Chooses an archive from this program on the page of the import. */
export async function chooseArchive(page: Page, visitor: Visitor, source: string, file: Archive) {
  await visitor.button('start-import').click()
  await pickArchive(page, visitor, source, file)
}

/** The same in the open wizard. */
export async function pickArchive(page: Page, visitor: Visitor, source: string, file: Archive) {
  await page.getByRole('button', { name: new RegExp(`^${source} ·`) }).click()
  const chooser = page.waitForEvent('filechooser')
  await visitor.button('select-export-package').click()
  await (await chooser).setFiles(file)
}
