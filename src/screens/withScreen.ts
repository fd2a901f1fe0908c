import type { RouterItem } from '../stores/frame/navigationItems.ts'
import { pageAt } from './routePreload.ts'

/** The entries that lead somewhere. Sidebar, bottom bar, user menu and start page offer no others. */
export const withScreen = (items: readonly RouterItem[]) => items.filter(({ href }) => pageAt(href))
