// Names who looks after the local service: `npm run admin ADDRESS`. A second word does something else with the account.
import { removeSecondFactor, setAdministrator } from '../service/accounts/administrators.ts'
import { createAuth } from '../service/accounts/createAuth.ts'
import { openDatabase } from '../service/database/openDatabase.ts'
import { readProgramSettings } from '../service/readProgramSettings.ts'

const usage = `Whose account?
  npm run admin ADDRESS                   makes it an administrator
  npm run admin ADDRESS user              takes this role away
  npm run admin ADDRESS no-second-factor  lets its owner in by the password alone, after the loss of a phone`

const [address, word = 'superadmin'] = process.argv.slice(2)
if (!address || !['superadmin', 'user', 'no-second-factor'].includes(word)) {
  console.error(usage)
  process.exit(1)
}

const settings = readProgramSettings()
const database = openDatabase(settings.dataFolder)
// Accounts made by an older version have no roles before this.
await createAuth(database, settings)
const isAboutRole = word !== 'no-second-factor'
const isFound = await (isAboutRole
  ? setAdministrator(database, address, word === 'superadmin')
  : removeSecondFactor(database, address))
await database.destroy()

if (!isFound)
  console.error(`No account has the username or mail address ${address} in ${settings.dataFolder}`)
else if (isAboutRole) console.log(`${address} is now "${word}". Reload pages that are open.`)
else console.log(`${address} signs in without a second factor now.`)
process.exitCode = isFound ? 0 : 1
