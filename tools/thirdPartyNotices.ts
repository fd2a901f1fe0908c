import { appendFileSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Plugin } from 'vite'

/** Where the build lists all packages in the client with their licences. */
export const noticesFile = 'third-party-notices.txt'

/** The fonts come as style sheets and files, which the build does not see as modules. */
const fontPackages = (): string[] => {
  const { dependencies }: { dependencies: Record<string, string> } = JSON.parse(
    readFileSync('package.json', 'utf8'),
  )
  return Object.keys(dependencies).filter((name) => name.startsWith('@fontsource'))
}

/** One font comes with the template of its licence, without the name of its holder. */
function fontLicence(name: string): string {
  const folder = `node_modules/${name}`
  const { license } = JSON.parse(readFileSync(`${folder}/metadata.json`, 'utf8'))
  return readFileSync(`${folder}/LICENSE`, 'utf8').replace(
    /^Copyright \(c\) <dates>.*?\n\n/s,
    `Copyright (c) ${license.attribution}\n\n`,
  )
}

/** What else is part of the client but no module of a package. */
const further = {
  'Emoji pictures': 'tools/emoji/LICENSE',
  Icons: 'src/ui/icons/drawings/LICENSE',
  'Marks of model providers': 'src/ai/models/LICENSE',
  'Tailwind CSS': 'node_modules/tailwindcss/LICENSE',
  'Simple Icons': 'node_modules/simple-icons/LICENSE.md',
}

/** Adds the licences that the list of packages lacks. A missing one fails the build. */
export function thirdPartyNotices(): Plugin {
  return {
    name: 'quenzo-third-party-notices',
    apply: 'build',
    writeBundle({ dir = 'dist' }) {
      const notices = join(dir, noticesFile)
      const listed = readFileSync(notices, 'utf8')
      const fonts = fontPackages()
        .filter((name) => !listed.includes(`## ${name} `))
        .map((name) => [name, fontLicence(name)])
      const others = Object.entries(further).map(([name, file]) => [name, readFileSync(file, 'utf8')])
      for (const [name, text = ''] of [...fonts, ...others]) {
        appendFileSync(notices, `\n## ${name}\n\n${text.trim()}\n`)
      }
    },
  }
}
