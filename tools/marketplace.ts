// The administrator decides what the marketplace offers:
//   npm run marketplace add FILE       checks a release package, shows what its App may do, asks, and lists it
//   npm run marketplace withdraw APP   asks, and takes an App back
import { once } from 'node:events'
import { readFileSync } from 'node:fs'
import { createInterface } from 'node:readline/promises'
import { stripVTControlCharacters } from 'node:util'
import { listRelease, withdrawApp } from '../service/apps/marketplace/listRelease.ts'
import { reviewRelease } from '../service/apps/marketplace/reviewRelease.ts'
import { type Database, openDatabase } from '../service/database/openDatabase.ts'
import { readProgramSettings } from '../service/readProgramSettings.ts'
import { describeReview } from './describeReview.ts'

const usage = 'npm run marketplace add FILE, or npm run marketplace withdraw APP'

function readPackageFile(file: string): unknown {
  const text = readFileSync(file, 'utf8')
  try {
    return JSON.parse(text)
  } catch {
    throw new Error(`${file} is no release package.`)
  }
}

async function agrees(question: string): Promise<boolean> {
  const terminal = createInterface({ input: process.stdin, output: process.stdout })
  // Nobody answers if the input ends before.
  const answer = await Promise.race([terminal.question(question), once(terminal, 'close').then(() => '')])
  terminal.close()
  return /^y(?:es)?$/i.test(answer.trim())
}

async function add(database: Database, file: string) {
  const review = await reviewRelease(database, readPackageFile(file))
  console.log(describeReview(review))
  const { appId, version } = review.release.manifest
  if (!(await agrees('Offer it to everybody? (y/n) '))) return console.log('Nothing has changed.')
  await listRelease(database, review)
  console.log(`The marketplace offers ${appId} ${version}.`)
}

async function withdraw(database: Database, appId: string) {
  const listings = database.selectFrom('appListing').select('appId').where('releaseId', 'is not', null)
  const offered = (await listings.orderBy('appId').execute()).map((listing) => listing.appId)
  if (!offered.includes(appId))
    throw new Error(`No App is called ${appId} here. There are: ${offered.join(', ')}`)
  console.log(`${appId} ends for everybody who has it. They can still take their data out.`)
  if (!(await agrees('Withdraw it? (y/n) '))) return console.log('Nothing has changed.')
  await withdrawApp(database, appId)
  console.log(`The marketplace no longer offers ${appId}.`)
}

const commands: Record<string, typeof add> = { add, withdraw }

const [command = '', subject] = process.argv.slice(2)
const run = Object.hasOwn(commands, command) ? commands[command] : undefined
if (run && subject) {
  const database = openDatabase(readProgramSettings().dataFolder)
  try {
    await run(database, subject)
  } catch (error) {
    // Faults name parts of the package, which a stranger has written.
    console.error(stripVTControlCharacters(error instanceof Error ? error.message : String(error)))
    process.exitCode = 1
  }
  await database.destroy()
} else {
  console.error(usage)
  process.exitCode = 1
}
