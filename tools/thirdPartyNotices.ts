import { appendFileSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Plugin } from 'vite'

/** Where the build lists all packages in the client with their licences. */
export const noticesFile = 'third-party-notices.txt'

/** What is part of the client but no module of a package, so that the build does not see it. */
const further = {
  Icons: 'src/ui/icons/drawings/LICENSE',
  'Marks of model providers': 'src/ai/models/LICENSE',
  'Tailwind CSS': 'node_modules/tailwindcss/LICENSE',
  'GNU Unifont': 'node_modules/@fontsource/unifontex/LICENSE',
}

/** Adds the licences that the list of packages lacks. */
export function thirdPartyNotices(): Plugin {
  return {
    name: 'quenzo-third-party-notices',
    apply: 'build',
    writeBundle({ dir = 'dist' }) {
      for (const [name, file] of Object.entries(further)) {
        appendFileSync(join(dir, noticesFile), `\n## ${name}\n\n${readFileSync(file, 'utf8').trim()}\n`)
      }
    },
  }
}
