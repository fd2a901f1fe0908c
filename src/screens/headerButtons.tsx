import { onDemand } from '../ui/onDemand.tsx'
import type { Page } from './pages.tsx'
import type { FramePart } from './widgets.tsx'

export interface HeaderButtonProps {
  page: Page | undefined
  /** The page's title, translated. */
  title: string
  isPhone: boolean
}

export interface HeaderButton extends FramePart {
  component: ReturnType<typeof onDemand<HeaderButtonProps>>
  /**
   * In place of the title, which stays until the code has loaded; beside the title; before the search, where nothing
   * moves when a button appears late; or at the end of the header.
   */
  place: 'title' | 'beside-title' | 'before-search' | 'end'
  /** The windows that have it: all, unless given. */
  only?: 'phone' | 'wide'
}

const AppToolbar = onDemand(async () => {
  const { AppToolbar } = await import('../shell/listTools/AppToolbar.tsx')
  return ({ page, isPhone }: HeaderButtonProps) => (
    <AppToolbar includeMobileUtilities={isPhone} includeListTools={isPhone && page?.hasListTools} />
  )
})

/** What features add to the header, in this order. A new button is one entry here and its component. */
export const headerButtons: readonly HeaderButton[] = [
  {
    name: 'conversation-title',
    component: onDemand(async () => (await import('../ai/page/AiConversationTitle.tsx')).AiConversationTitle),
    place: 'title',
    isOn: ({ path }) => path === '/ai',
  },
  {
    name: 'model-picker',
    component: onDemand(async () => {
      const { ModelPicker } = await import('../ai/models/ModelPicker.tsx')
      return () => <ModelPicker />
    }),
    place: 'beside-title',
    isOn: ({ path }) => path === '/ai',
    only: 'wide',
  },
  {
    name: 'view-options',
    component: onDemand(async () => (await import('../shell/listTools/ViewOptions.tsx')).ViewOptions),
    place: 'beside-title',
    isOn: ({ hasListTools }) => hasListTools === true,
  },
  {
    name: 'random-walk',
    component: onDemand(async () => (await import('../shell/layout/RandomWalkButton.tsx')).RandomWalkButton),
    place: 'end',
  },
  { name: 'apps', component: AppToolbar, place: 'before-search', only: 'wide' },
  { name: 'more', component: AppToolbar, place: 'end', only: 'phone' },
]
