export interface RouterItem {
  /** Translation key, and what the user's choices know the item by. */
  title: string
  href: string
  icon: string
  /** Offered in the user menu alone. */
  hiddenSidebar?: boolean
}

export const builtInItems: readonly RouterItem[] = [
  { title: 'quenzo', href: '/', icon: 'basil:lightning-outline' },
  { title: 'notes', href: '/notes', icon: 'hugeicons:note' },
  { title: 'ai', href: '/ai', icon: 'hugeicons:ai-chat-02' },
  { title: 'analytics', href: '/analytics', icon: 'hugeicons:analytics-01' },
  { title: 'resources', href: '/resources', icon: 'solar:database-linear' },
  { title: 'plugin-marketplace', href: '/apps', icon: 'solar:widget-5-linear', hiddenSidebar: false },
  { title: 'archived', href: '/archived', icon: 'solar:box-broken', hiddenSidebar: true },
  { title: 'trash', href: '/trash', icon: 'hugeicons:delete-02' },
  { title: 'settings', href: '/settings', icon: 'hugeicons:settings-01', hiddenSidebar: true },
]

/** Items in the user's order. Those that they have not placed follow, as built in. */
export function inOrder(items: readonly RouterItem[], titles: readonly string[]): RouterItem[] {
  const placed = [...new Set(titles)].flatMap((title) => items.filter((item) => item.title === title))
  return [...placed, ...items.filter((item) => !placed.includes(item))]
}
