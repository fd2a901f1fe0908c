import type { SignInScreen } from '../../src/contracts/accounts/signInScreen.ts'
import type { Database } from '../database/openDatabase.ts'
import type { Settings } from '../settings.ts'
import { readUsableProviders } from './signInProviders.ts'
import { readWorkspaceSettings } from './workspaceSettings.ts'

const textOf = (value: unknown, longest: number) => (typeof value === 'string' ? value.slice(0, longest) : '')

export async function isRegistrationOpen(database: Database): Promise<boolean> {
  const { isAllowRegister } = await readWorkspaceSettings(database, ['isAllowRegister'])
  if (isAllowRegister !== false) return true
  // The last user has deleted their account. Nobody else could let people in again.
  return (await database.selectFrom('user').select('id').executeTakeFirst()) === undefined
}

export async function readSignInScreen(
  database: Database,
  { mail }: Pick<Settings, 'mail'>,
): Promise<SignInScreen> {
  const { customTitle, signinFooterEnabled, signinFooterText } = await readWorkspaceSettings(database)
  const usable = await readUsableProviders(database)
  return {
    title: textOf(customTitle, 50),
    footer: signinFooterEnabled === true ? textOf(signinFooterText, 1000) : '',
    isRegistrationOpen: await isRegistrationOpen(database),
    sendsMails: mail !== undefined,
    providers: usable.map(({ id, name, icon }) => ({ id, name, icon })),
  }
}
