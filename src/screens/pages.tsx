import { isDesktopApp } from '../platform/desktopShell.ts'
import { screenOnDemand } from '../ui/screenOnDemand.tsx'

type Screen = ReturnType<typeof screenOnDemand<object>>

export interface Page {
  /** As routes write it: `:name` stands for one segment, `*` at the end for any rest. */
  path: string
  screen: Screen
  /** The header's title, if no item of the navigation leads here: a translation key. */
  title?: string
  /** Counts how often people use its entry in the navigation. */
  featureKey?: string
  /** A list of notes that people can filter, and whose look they can change. */
  hasListTools?: boolean
  /** Scrolls on below the bottom bar of phones. */
  isBehindBottomBar?: boolean
  /** Fills the window, without sidebar and header. */
  isBare?: boolean
  /** Lies above the page from which it was opened, which stays as it was. */
  isAbovePage?: boolean
  /** Needs no session: it opens without the application and its session gate. */
  isStandalone?: boolean
}

const HomeFeedPage = screenOnDemand(async () => (await import('../feed/HomeFeedPage.tsx')).HomeFeedPage)

const MarketplacePage = screenOnDemand(
  async () => (await import('../marketplace/MarketplacePage.tsx')).MarketplacePage,
)

const SignedIn = screenOnDemand(async () => (await import('../session/SignedIn.tsx')).SignedIn)

const SharedNotePage = screenOnDemand(
  async () => (await import('../publishing/pages/SharedNotePage.tsx')).SharedNotePage,
)

/** Loads the first page of a blog beside the code that leads to the others. */
const blogPages = (loadFirst: () => Promise<unknown>) =>
  screenOnDemand(async () => {
    const [{ BlogPages }] = await Promise.all([import('../publishing/blog/BlogPages.tsx'), loadFirst()])
    return BlogPages
  })
const BlogList = blogPages(() => import('../publishing/blog/PublicBlogPage.tsx'))
const BlogPost = blogPages(() => import('../publishing/blog/post/BlogPostPage.tsx'))

/**
 * Every page of the application. Routes, preloading, the frame, sidebar, bottom bar and start page read this list: a new
 * page is one line here and its component. Where two paths match, the first one counts.
 */
export const pages: readonly Page[] = [
  { path: '/', screen: HomeFeedPage, featureKey: 'quenzs', isBehindBottomBar: true, hasListTools: true },
  { path: '/notes', screen: HomeFeedPage, featureKey: 'notes', hasListTools: true },
  { path: '/todo', screen: HomeFeedPage, title: 'todos', hasListTools: true },
  { path: '/archived', screen: HomeFeedPage, hasListTools: true },
  { path: '/trash', screen: HomeFeedPage, featureKey: 'trash' },
  { path: '/all', screen: HomeFeedPage, title: 'total', hasListTools: true },
  {
    path: '/detail/*',
    screen: screenOnDemand(async () => (await import('../feed/NoteDetailPage.tsx')).NoteDetailPage),
    title: 'detail',
  },
  {
    path: '/review',
    screen: screenOnDemand(async () => (await import('../feed/review/DailyReviewPage.tsx')).DailyReviewPage),
    title: 'daily-review',
  },
  {
    // Content blockers refuse files with this name.
    path: '/analytics',
    screen: screenOnDemand(async () => (await import('../feed/analytics/StatisticsPage.tsx')).StatisticsPage),
    featureKey: 'analytics',
  },
  {
    path: '/resources',
    screen: screenOnDemand(async () => (await import('../resources/page/ResourcesPage.tsx')).ResourcesPage),
    featureKey: 'resources',
    isBehindBottomBar: true,
  },
  {
    path: '/ai',
    screen: screenOnDemand(async () => (await import('../ai/page/AiPage.tsx')).AiPage),
    featureKey: 'ai',
    isBehindBottomBar: true,
  },
  {
    path: '/hub',
    screen: screenOnDemand(async () => (await import('../publishing/hub/HubPage.tsx')).HubPage),
    title: 'hub',
  },
  {
    path: '/apps/run/:appId/:contributionId',
    screen: screenOnDemand(async () => (await import('../apps/page/AppHostPage.tsx')).AppHostPage),
  },
  { path: '/apps', screen: MarketplacePage, featureKey: 'marketplace' },
  {
    path: '/apps/developer',
    screen: screenOnDemand(
      async () => (await import('../marketplace/developer/DeveloperHubPage.tsx')).DeveloperHubPage,
    ),
  },
  { path: '/apps/:appId', screen: MarketplacePage },
  {
    path: '/liquid-lab',
    screen: screenOnDemand(async () => (await import('../lab/LiquidLabPage.tsx')).default),
    title: 'Liquid Lab',
  },
  {
    path: '/settings',
    screen: screenOnDemand(async () => (await import('../settings/SettingsPage.tsx')).SettingsPage),
    isAbovePage: true,
  },
  {
    path: '/activate',
    screen: screenOnDemand(async () => (await import('../session/ActivatePage.tsx')).ActivatePage),
    isBare: true,
  },
  {
    path: '/oauth-callback',
    screen: screenOnDemand(async () => (await import('../session/OAuthCallbackPage.tsx')).OAuthCallbackPage),
    isBare: true,
  },
  {
    path: '/ai-provider-callback',
    screen: screenOnDemand(
      async () => (await import('../ai/settings/connect/AiProviderCallbackPage.tsx')).AiProviderCallbackPage,
    ),
    isBare: true,
  },
  {
    // The desktop application has a window for it, which would stay empty at any address below.
    path: isDesktopApp() ? '/quicktool/*' : '/quicktool',
    screen: screenOnDemand(
      async () => (await import('../ai/selectionToolbar/SelectionToolbar.tsx')).SelectionToolbar,
    ),
    isBare: true,
    isStandalone: isDesktopApp(),
  },
  { path: '/signin', screen: SignedIn, isBare: true },
  { path: '/signup', screen: SignedIn, isBare: true },
  {
    path: '/reset-password',
    screen: screenOnDemand(async () => (await import('../session/ResetPasswordPage.tsx')).ResetPasswordPage),
    isStandalone: true,
  },
  {
    path: '/downloads',
    screen: screenOnDemand(
      async () => (await import('../shell/updates/downloads/DownloadsPage.tsx')).DownloadsPage,
    ),
    isStandalone: true,
  },
  {
    path: '/blog-settings',
    screen: screenOnDemand(
      async () => (await import('../publishing/blog/settings/OwnBlogPage.tsx')).OwnBlogPage,
    ),
    title: 'blog-settings',
  },
  { path: '/share', screen: SharedNotePage, isStandalone: true },
  {
    path: '/share/secret',
    screen: screenOnDemand(
      async () => (await import('../publishing/secrets/SecretRevealPage.tsx')).SecretRevealPage,
    ),
    isStandalone: true,
  },
  { path: '/share/:id', screen: SharedNotePage, isStandalone: true },
  {
    path: '/share/file/:token',
    screen: screenOnDemand(
      async () => (await import('../publishing/files/SharedFilePage.tsx')).SharedFilePage,
    ),
    isStandalone: true,
  },
  {
    path: '/ai-share/:id',
    screen: screenOnDemand(
      async () => (await import('../ai/shared/SharedConversationPage.tsx')).SharedConversationPage,
    ),
    isStandalone: true,
  },
  { path: '/@:slug/n/:id', screen: BlogPost, isStandalone: true },
  { path: '/@:slug/*', screen: BlogList, isStandalone: true },
  { path: '/blog/*', screen: BlogList, isStandalone: true },
]

// The router's `matchPath` would load the whole router before the sign-in screen.
const pattern = ({ path }: Page) =>
  new RegExp(`^${path.replace(/\/\*$/, '(?:/.*)?').replaceAll(/:\w+/g, '[^/]+')}/*$`)

/** The page of an address, with or without its parameters. */
export function pageAt(address: string): Page | undefined {
  const [path = ''] = address.split('?')
  return pages.find((page) => pattern(page).test(path || '/'))
}

/** Loads the code of a page before it is opened. Never rejects: errors surface when the page renders. */
export async function preloadAppRoute(address: string) {
  await pageAt(address)
    ?.screen.preload()
    .catch(() => {})
}

/** The entries that lead to a page. Sidebar, bottom bar, user menu and start page offer no others. */
export const withScreen = <Entry extends { href: string }>(entries: readonly Entry[]): Entry[] =>
  entries.filter(({ href }) => pageAt(href))

export const featureKeyForPath = (path: string): string | undefined => pageAt(path)?.featureKey
