import { globSync } from 'node:fs'
import { dirname, join } from 'node:path'

const folder = join(import.meta.dirname, '..')

/** The folders of our own Apps. */
export const sampleNames = globSync('*/manifest.json', { cwd: folder }).map(dirname).sort()
