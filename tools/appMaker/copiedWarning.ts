/*
 * Compares an App's texts and repository with those of the template, and joins every leftover into
 * one warning line. It reads the files anew at each call, and throws if a locale file that both
 * have can't be parsed.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { AppManifest } from '../../src/contracts/apps/manifest/manifestFields.ts'
import { copiedRepository, template } from './newApp.ts'

const textsIn = (folder: string, file: string): Record<string, string> =>
  JSON.parse(readFileSync(join(folder, 'locales', file), 'utf8'))

/** Warns of what still describes the App that `newApp` has copied. Empty if there is nothing. */
export function copiedWarning(folder: string, { source }: AppManifest): string {
  // Goes through the template's locales, so one that the author added is not compared and one they
  // deleted is skipped.
  const copied = readdirSync(join(template, 'locales'))
    .filter((file) => existsSync(join(folder, 'locales', file)))
    .flatMap((file) => {
      const [own, old] = [textsIn(folder, file), textsIn(template, file)]
      // A key missing on both sides would count as equal without the first test.
      return ['summary', 'description']
        .filter((key) => own[key] !== undefined && own[key] === old[key])
        .map((key) => `"${key}" in locales/${file}`)
    })
  // newApp puts the App's own id after this prefix, so only the beginning can be compared.
  if (source.repository.startsWith(copiedRepository)) copied.push('"source" in manifest.json (the publisher)')
  return copied.length > 0
    ? `Warning: people will read this, and you have never changed it: ${copied.join(', ')}`
    : ''
}
