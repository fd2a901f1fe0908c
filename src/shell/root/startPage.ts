import { withScreen } from '../../screens/withScreen.ts'
import type { RouterItem } from '../../stores/frame/navigationItems.ts'

/**
 * Where the application begins when it is opened at the given address; nothing where the address itself is meant.
 * `items` are the user's own entries, in their order.
 */
export function startPage(address: string, items: readonly RouterItem[]): string | undefined {
  const [first] = withScreen(items)
  return address === '/' && first?.href !== '/' ? first?.href : undefined
}
