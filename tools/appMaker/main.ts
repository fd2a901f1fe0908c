// For people who make Apps:
//   npm run app new FOLDER      begins an App there
//   npm run dev [ORIGIN …]      in that folder: shows each change in the developer hub
//   npm run package             in that folder: writes the file that the marketplace takes
import { resolve } from 'node:path'
import { developApp } from './developApp.ts'
import { newApp } from './newApp.ts'
import { packageApp } from './packageApp.ts'

const usage = 'npm run app new FOLDER'

function originOf(address: string): string {
  if (!URL.canParse(address)) throw new Error(`${address} is no address such as https://notes.example`)
  return new URL(address).origin
}

const [command, ...subjects] = process.argv.slice(2)
/** npm starts its scripts in the folder of their package. */
const startedIn = process.env.INIT_CWD ?? process.cwd()

try {
  if (command === 'new' && subjects[0]) newApp(resolve(startedIn, subjects[0]))
  else if (command === 'dev') await developApp(process.cwd(), subjects.map(originOf))
  else if (command === 'package') await packageApp(process.cwd())
  else throw new Error(usage)
} catch (error) {
  console.error(error instanceof Error ? error.message : error)
  process.exitCode = 1
}
