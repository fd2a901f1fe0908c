import { computed, makeObservable, observable, observableRef } from 'mobx'
import { detectLanguage, normalizeLanguage, showLanguage } from '../../texts/language.ts'
import { uiLanguages } from '../../texts/languageNames.ts'
import type { translations } from '../../texts/translations.ts'
import { online } from '../state/online.ts'
import { StorageState } from '../state/StorageState.ts'
import {
  builtInItems,
  defaultMobileItems,
  isActiveItem,
  maxMobileItems,
  orderMobileNav,
  type RouterItem,
  sortItems,
  sortMobileItems,
} from './navigationItems.ts'
import { clampSidebarWidth, SidebarResizing } from './SidebarResizing.ts'
import type { RememberedSidebar } from './sidebarOrder.ts'

const collapsedWidth = 80

/** Cannot be hidden, because further entries are added there. */
export const alwaysShown = 'plugin-marketplace'

const toggled = (titles: readonly string[], title: string) =>
  titles.includes(title) ? titles.filter((other) => other !== title) : [...titles, title]

/** Items that were not offered keep a place in the order. */
const withOthers = (titles: readonly string[], stored: readonly string[]) => [
  ...new Set([...titles, ...stored]),
]

/** State of the frame around the screens: navigation, sidebar and language. */
export class BaseStore {
  readonly sid = 'BaseStore'

  routerList: RouterItem[] = [...builtInItems]
  /** Whether this client has an item's page. The user's stored lists keep the others, for when their pages come. */
  hasScreen: (item: RouterItem) => boolean = () => true
  currentRouter: RouterItem | undefined = builtInItems[0]
  /** A translation key. */
  currentTitle = ''

  readonly locale = new StorageState({ key: 'language', default: 'en' })
  readonly locales = uiLanguages()

  readonly sidebarWidth = new StorageState({
    key: 'sidebar-width',
    default: 200,
    validate: clampSidebarWidth,
  })
  readonly sidebarCollapsed = new StorageState({ key: 'sidebar-collapsed', default: false })
  sidebarPreferenceUserId: string | null = null
  readonly #resizing = new SidebarResizing(this.sidebarWidth)

  readonly rememberedSidebar = new StorageState<RememberedSidebar>({
    key: 'sidebar-apps',
    default: { order: [], center: [], apps: {} },
  })
  readonly sidebarOrder = new StorageState<string[]>({ key: 'sidebar-order', default: [] })
  readonly sidebarHidden = new StorageState<string[]>({ key: 'sidebar-hidden', default: [] })
  readonly mobileNavSelection = new StorageState({ key: 'mobile-nav-items', default: defaultMobileItems })
  readonly mobileNavOrder = new StorageState<string[]>({ key: 'mobile-nav-order', default: [] })

  constructor() {
    // The address or the browser's settings may override the stored language.
    this.locale.value = detectLanguage()
    makeObservable(this, {
      routerList: observable,
      currentRouter: observableRef,
      currentTitle: observable,
      orderedSidebarItems: computed,
      visibleSidebarItems: computed,
      orderedMobileNavItems: computed,
      visibleMobileNavItems: computed,
    })
  }

  get isOnline(): boolean {
    return online.value
  }

  setOnlineStatus(isOnline: boolean) {
    online.setValue(isOnline)
  }

  get customizableSidebarItems(): RouterItem[] {
    return this.routerList.filter((item) => !item.hiddenSidebar && this.hasScreen(item))
  }

  get customizableMobileNavItems(): RouterItem[] {
    return this.customizableSidebarItems
  }

  get orderedSidebarItems(): RouterItem[] {
    return sortItems(this.customizableSidebarItems, this.sidebarOrder.value)
  }

  get visibleSidebarItems(): RouterItem[] {
    return this.orderedSidebarItems.filter(({ title }) => !this.isSidebarHidden(title))
  }

  get orderedMobileNavItems(): RouterItem[] {
    return sortMobileItems(this.customizableMobileNavItems, this.mobileNavOrder.value)
  }

  get visibleMobileNavItems(): RouterItem[] {
    const selected = this.mobileNavSelection.value
    return this.orderedMobileNavItems.filter(({ title }) => selected.includes(title)).slice(0, maxMobileItems)
  }

  isSidebarHidden(title: string): boolean {
    return title !== alwaysShown && this.sidebarHidden.value.includes(title)
  }

  isMobileNavVisible(title: string): boolean {
    return this.visibleMobileNavItems.some((item) => item.title === title)
  }

  canAddMobileNavItem(title: string): boolean {
    return this.isMobileNavVisible(title) || this.visibleMobileNavItems.length < maxMobileItems
  }

  /** The start page. */
  initialNavigationItem(isDesktop: boolean): RouterItem | undefined {
    return (isDesktop ? this.visibleSidebarItems : this.visibleMobileNavItems)[0]
  }

  isSideBarActive({ pathname }: { pathname: string }, item: RouterItem): boolean {
    return isActiveItem(pathname, item)
  }

  setSidebarOrder(titles: readonly string[]) {
    this.sidebarOrder.save(withOthers(titles, this.sidebarOrder.value))
  }

  toggleSidebarHidden(title: string) {
    if (title !== alwaysShown) this.sidebarHidden.save(toggled(this.sidebarHidden.value, title))
  }

  toggleMobileNavItem(title: string) {
    const selected = this.mobileNavSelection.value
    if (!this.customizableMobileNavItems.some((item) => item.title === title)) return
    if (selected.includes(title) || this.canAddMobileNavItem(title)) {
      this.mobileNavSelection.save(toggled(selected, title))
    }
  }

  setMobileNavOrder(titles: readonly string[], side?: 'start' | 'end') {
    this.mobileNavOrder.save(orderMobileNav(withOthers(titles, this.mobileNavOrder.value), side))
  }

  resetSidebarCustomization() {
    this.sidebarOrder.save([])
    this.sidebarHidden.save([])
    this.mobileNavSelection.save(defaultMobileItems)
    this.mobileNavOrder.save([])
  }

  /** Loads the sidebar as this user has left it: users of one device have separate ones. */
  activateSidebarPreference(userId: string) {
    if (!userId || userId === this.sidebarPreferenceUserId) return
    this.sidebarPreferenceUserId = userId
    this.sidebarCollapsed.key = `sidebar-collapsed:${userId}`
    this.sidebarCollapsed.load()
    this.rememberedSidebar.key = `sidebar-apps:${userId}`
    this.rememberedSidebar.load()
  }

  get isSidebarCollapsed(): boolean {
    return this.sidebarCollapsed.value
  }

  toggleSidebar() {
    this.sidebarCollapsed.save(!this.isSidebarCollapsed)
  }

  /** For the drawer on phones, which always shows the full sidebar. */
  collapseSidebar() {
    this.sidebarCollapsed.save(false)
  }

  get sideBarWidth(): number {
    return this.isSidebarCollapsed ? collapsedWidth : this.sidebarWidth.value
  }

  set sideBarWidth(width: number) {
    if (!this.isSidebarCollapsed) this.sidebarWidth.save(width)
  }

  get isResizing(): boolean {
    return this.#resizing.isResizing
  }

  get isDragging(): boolean {
    return this.#resizing.isDragging
  }

  /** Handles `mousedown` on the sidebar's edge. */
  startResizing(event: Pick<Event, 'preventDefault' | 'stopPropagation'>) {
    if (!this.isSidebarCollapsed) this.#resizing.start(event)
  }

  async changeLanugage(runtime: Pick<typeof translations, 'changeLanguage'>, language: string) {
    const chosen = normalizeLanguage(language)
    this.locale.save(chosen)
    await runtime.changeLanguage(chosen)
    // Its texts may have taken so long that another language was chosen meanwhile.
    if (this.locale.value !== chosen) return
    showLanguage(chosen)
  }
}
