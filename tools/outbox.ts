// Shows the newest mails of the local service, whether it sends them or not: `npm run outbox`, or `npm run outbox ADDRESS`.
import { newestMails } from '../service/accounts/newestMails.ts'
import { linkLife } from '../service/accounts/outbox.ts'
import { readProgramSettings } from '../service/readProgramSettings.ts'

const { dataFolder } = readProgramSettings()
const mails = newestMails(dataFolder, process.argv[2])

for (const { recipient, subject, text, createdAt } of mails.reverse()) {
  const hasEnded = createdAt < Date.now() - linkLife
  const head = `${new Date(createdAt).toLocaleString()}  ${recipient}${hasEnded ? '  (its link has expired)' : ''}`
  console.log(`${head}\n${subject}\n\n${text}\n`)
}
if (mails.length === 0) console.log(`No mail yet in ${dataFolder}`)
