import type { SignInScreen } from '../../src/contracts/signInScreen.ts'
import type { Database } from '../database/openDatabase.ts'
import { readUsableProviders } from './signInProviders.ts'
import { readWorkspaceSettings } from './workspaceSettings.ts'

const textOf = (value: unknown, longest: number) => (typeof value === 'string' ? value.slice(0, longest) : '')

export async function isRegistrationOpen(database: Database): Promise<boolean> {
  const { isAllowRegister } = await readWorkspaceSettings(database, ['isAllowRegister'])
  return isAllowRegister !== false
}

export async function readSignInScreen(database: Database): Promise<SignInScreen> {
  const settings = await readWorkspaceSettings(database)
  const providers = await readUsableProviders(database)
  const hasStored = Array.isArray(settings.oauth2Providers) && settings.oauth2Providers.length > 0
  return {
    title: textOf(settings.customTitle, 50),
    footer: settings.signinFooterEnabled === true ? textOf(settings.signinFooterText, 1000) : '',
    isRegistrationOpen: settings.isAllowRegister !== false,
    providers: hasStored ? providers.map(({ id, name, icon }) => ({ id, name, icon })) : null,
  }
}
