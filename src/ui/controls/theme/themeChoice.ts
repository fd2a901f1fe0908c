import { deviceStorage } from '../../../platform/deviceStorage.ts'

export type Theme = 'dark' | 'light'
export type ThemeChoice = Theme | 'system'

const memory = 'userTheme'

export function rememberedTheme(): ThemeChoice | undefined {
  const stored = deviceStorage.get(memory)
  return stored === 'dark' || stored === 'light' || stored === 'system' ? stored : undefined
}

export const rememberTheme = (choice: ThemeChoice) => deviceStorage.set(memory, choice)
