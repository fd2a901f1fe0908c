// Gives an account one of our own Apps: `npx node tools/installApp.ts habits ADDRESS`.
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
try {
  const user = await database
    .selectFrom('user')
    .select('id')
    .where('email', '=', address.toLowerCase())
    .executeTakeFirst()
  if (!user) throw new Error(`No account has the address ${address} in ${dataFolder}`)
  await installSample(database, user.id, name)
  console.log(`${address} now has this App. It stands in the sidebar, or in the menu of the header.`)
} catch (error) {
  console.error(error instanceof Error ? error.message : error)
  process.exitCode = 1
} finally {
  await database.destroy()
}
