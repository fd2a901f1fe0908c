// Shows what people have reported last to the local service: `npm run reports`, or `npm run reports 20`.

import { newestReports } from '../service/feedback/bugReports.ts'
import { readProgramSettings } from '../service/readProgramSettings.ts'
import { nowhere } from '../src/contracts/accounts/mailAddress.ts'

const { dataFolder } = readProgramSettings()
const reports = newestReports(dataFolder, Number(process.argv[2]) || undefined)

/** Without control characters, with which a report could take over the terminal. */
const printable = (text: string) => text.replace(/[^\P{Cc}\n\t]/gu, '')

for (const { email, message, url, userAgent, logs, createdAt } of reports.reverse()) {
  const head = `${new Date(createdAt).toLocaleString()}  ${email.replace(nowhere, '')}  ${url}`
  console.log(printable(`${head}\n${userAgent}\n\n${message}\n`))
  for (const { time, level, message } of logs) console.log(printable(`  ${time} ${level}: ${message}`))
  if (logs.length > 0) console.log()
}
if (reports.length === 0) console.log(`No reports yet in ${dataFolder}`)
