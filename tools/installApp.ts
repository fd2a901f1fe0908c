// Gives an account one of our own Apps: `npx node tools/installApp.ts habits ADDRESS`. Its page is /apps/run/…
import { openDatabase } from '../service/database/openDatabase.ts'
import { readSettings } from '../service/settings.ts'
import { installSample } from './installSample.ts'

const [name, address] = process.argv.slice(2)
if (!name || !address) {
  console.error('Which App, and whose account? npx node tools/installApp.ts habits ADDRESS')
  process.exit(1)
}

const { dataFolder } = readSettings(process.env)
const database = openDatabase(dataFolder)
const user = await database
  .selectFrom('user')
  .select('id')
  .where('email', '=', address.toLowerCase())
  .executeTakeFirst()
if (user) {
  const { installationId } = await installSample(database, user.id, name)
  const item = await database
    .selectFrom('appInstallation')
    .select('appId')
    .where('id', '=', installationId)
    .executeTakeFirstOrThrow()
  console.log(`${address} now has ${item.appId}. Open /apps/run/${item.appId}/${name}`)
} else console.error(`No account has the address ${address} in ${dataFolder}`)
await database.destroy()
process.exitCode = user ? 0 : 1
