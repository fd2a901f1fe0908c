import {
  createContext,
  type ReactNode,
  use,
  useCallback,
  useInsertionEffect,
  useMemo,
  useState,
  useSyncExternalStore,
} from 'react'
import { mediaQuery } from '../../../platform/useMediaQuery.ts'
import { applyTheme, storedThemeChoice, storeThemeChoice, type Theme, type ThemeChoice } from './theme.ts'

interface ThemeState {
  /** The user's choice. */
  theme: ThemeChoice
  /** The theme on screen. */
  resolvedTheme: Theme
  /** The theme of the page, also inside a `ThemeScope`. */
  pageTheme: Theme
  /** Differs wherever the colours do, also between two places with the same theme. */
  palette: string
  /** Applies the theme and stores the choice on this device. */
  setTheme: (choice: ThemeChoice) => void
}

const ThemeContext = createContext<ThemeState | undefined>(undefined)

const systemDark = mediaQuery('(prefers-color-scheme: dark)')

interface ThemeProviderProps {
  /** Used until the user chooses one. */
  defaultTheme?: ThemeChoice
  /** Overrides the user's choice without changing it. */
  forcedTheme?: Theme
  children?: ReactNode
}

export function ThemeProvider({ defaultTheme = 'dark', forcedTheme, children }: ThemeProviderProps) {
  const [theme, setChoice] = useState(() => storedThemeChoice() ?? defaultTheme)
  const systemTheme = useSyncExternalStore(systemDark.subscribe, systemDark.matches) ? 'dark' : 'light'
  const resolvedTheme = forcedTheme ?? (theme === 'system' ? systemTheme : theme)

  // Runs before all other effects, because some read the new theme's colours.
  useInsertionEffect(() => applyTheme(resolvedTheme), [resolvedTheme])

  const setTheme = useCallback((choice: ThemeChoice) => {
    storeThemeChoice(choice)
    setChoice(choice)
  }, [])
  const state = useMemo(
    () => ({ theme, resolvedTheme, pageTheme: resolvedTheme, palette: resolvedTheme, setTheme }),
    [theme, resolvedTheme, setTheme],
  )
  return <ThemeContext value={state}>{children}</ThemeContext>
}

interface ThemeScopeProps {
  theme: Theme
  /** Names the colours of this part of the page. */
  palette: string
  children: ReactNode
}

/**
 * For a part of the page with colours of its own: what is drawn in it, such as diagrams, follows them. The element
 * around it sets the design tokens, by the class "light" or "dark" and its own rules.
 */
export function ThemeScope({ theme: resolvedTheme, palette, children }: ThemeScopeProps) {
  const page = useTheme()
  const state = useMemo(() => ({ ...page, resolvedTheme, palette }), [page, resolvedTheme, palette])
  return <ThemeContext value={state}>{children}</ThemeContext>
}

export function useTheme(): ThemeState {
  const state = use(ThemeContext)
  if (!state) throw new Error('useTheme must be used inside ThemeProvider')
  return state
}
