// Names who looks after the local service: `npm run admin ADDRESS`. `npm run admin ADDRESS user` takes the role away.
import { setAdministrator } from '../service/accounts/administrators.ts'
import { createAuth } from '../service/accounts/createAuth.ts'
import { openDatabase } from '../service/database/openDatabase.ts'
import { readProgramSettings } from '../service/readProgramSettings.ts'

const [address, role = 'superadmin'] = process.argv.slice(2)
if (!address || !['superadmin', 'user'].includes(role)) {
  console.error('Whose account? npm run admin ADDRESS, or to take the role away: npm run admin ADDRESS user')
  process.exit(1)
}

const settings = readProgramSettings()
const database = openDatabase(settings.dataFolder)
// Accounts made by an older version have no roles before this.
await createAuth(database, settings)
const isFound = await setAdministrator(database, address, role === 'superadmin')
await database.destroy()

if (isFound) console.log(`${address} is now "${role}". Reload pages that are open.`)
else console.error(`No account has the address ${address} in ${settings.dataFolder}`)
process.exitCode = isFound ? 0 : 1
