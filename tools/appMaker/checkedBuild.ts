/*
 * Turns an App folder into either a release with its warning text or a list of diagnostics. A
 * thrown error and the faults that the package check collects both become diagnostics of one
 * shape, so callers only ask which key the result has. Warnings never stop a build; they travel
 * beside the release.
 */
import { relative } from 'node:path'
import { stripVTControlCharacters } from 'node:util'
import { z } from 'zod'
import { buildApp } from '../../samples/build/buildApp.ts'
import { Faults } from '../../service/apps/releases/Faults.ts'
import { readPackage } from '../../service/apps/releases/readPackage.ts'
import type { DevDiagnostic } from '../../src/contracts/apps/development/devMessages.ts'
import { idleWarnings } from '../idleWarnings.ts'
import { copiedWarning } from './copiedWarning.ts'

export type Release = Awaited<ReturnType<typeof buildApp>>

/**
 * Control codes go before the trim and the cut, so they don't use up the 1000 characters. A
 * message with nothing left gets the fixed sentence.
 */
export const diagnosticOf = (code: string, message: string): DevDiagnostic => ({
  severity: 'error',
  code,
  message: stripVTControlCharacters(message).trim().slice(0, 1000) || 'The build has failed.',
})

/** What the bundler throws. Its messages draw the place in several lines, below the first. */
const bundlerErrors = z.object({
  errors: z.array(
    z.object({
      code: z.string(),
      message: z.string().transform((text) => text.split('\n')[0]?.replace(/^(?:\[.*?\] )+/, '') ?? text),
      loc: z.object({ file: z.string(), line: z.number(), column: z.number() }).optional(),
    }),
  ),
})

function readFailure(error: unknown, folder: string): DevDiagnostic[] {
  // Anything that lacks a fitting list of errors, such as a plain Error, becomes one BUILD
  // diagnostic without a place.
  const { data } = bundlerErrors.safeParse(error)
  if (!data) return [diagnosticOf('BUILD', error instanceof Error ? error.message : String(error))]
  // Column 0 is reported as 1. An error without a place spreads nothing, so the file stays
  // undefined and describeDiagnostic prints the message alone.
  return data.errors.map(({ code, message, loc }) => ({
    ...(loc && { file: relative(folder, loc.file), line: loc.line, column: loc.column + 1 }),
    ...diagnosticOf(code === 'PLUGIN_ERROR' ? 'BUILD' : code, message),
  }))
}

/** Builds an App, and checks it as the marketplace will. What is wrong with it comes all at once. */
export async function checkedBuild(
  folder: string,
): Promise<{ release: Release; warning: string } | { diagnostics: DevDiagnostic[] }> {
  try {
    const release = await buildApp(folder)
    const faults = new Faults()
    const checked = readPackage(release, faults)
    // The warnings read the manifest, so they need a package that was read and has no faults.
    if (checked && faults.found.length === 0) {
      const warnings = [idleWarnings(checked.manifest), copiedWarning(folder, checked.manifest)]
      return { release, warning: warnings.filter(Boolean).join('\n') }
    }
    return { diagnostics: faults.found.slice(0, 100).map((fault) => diagnosticOf('RELEASE', fault)) }
  } catch (error) {
    // This also catches what the warnings throw, such as a locale file that is no valid JSON.
    return { diagnostics: readFailure(error, folder).slice(0, 100) }
  }
}

/** One line for the terminal. */
export const describeDiagnostic = ({ file, line, column, message }: DevDiagnostic) =>
  file ? `${file}:${line}:${column} ${message}` : message
