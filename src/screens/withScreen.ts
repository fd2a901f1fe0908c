import { pageAt } from './routePreload.ts'
import type { RouterItem } from '../stores/frame/navigationItems.ts'

/** The entries that lead somewhere. Sidebar, bottom bar, user menu and start page offer no others. */
export const withScreen = (items: readonly RouterItem[]) => items.filter(({ href }) => pageAt(href))
