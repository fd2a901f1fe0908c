import { isDesktopApp } from '../platform/desktopShell.ts'
import { onDemand } from '../ui/onDemand.tsx'
import type { Page } from './pages.tsx'

/** A part of the frame that a feature adds. It loads once the first notes are on screen, or at once on other pages. */
export interface FramePart {
  name: string
  /** The pages that have it: all with a frame, unless given. */
  isOn?: (page: Page) => boolean
}

export interface Widget extends FramePart {
  /** Decides itself when it shows something. What people open in it is `onDemand` once more, with `isOpen`. */
  component: ReturnType<typeof onDemand<object>>
  /**
   * Stays usable while the settings or a dialog are open. How high it lies is a matter of its styles: `ui/tokens.css`
   * has the stacking order.
   */
  isAboveDialogs?: boolean
}

/** What stands in the frame beside the page. A new widget is one entry here and its component. */
export const widgets: readonly Widget[] = [
  {
    name: 'tour',
    component: onDemand(async () => (await import('../guide/tour/GuidedTour.tsx')).GuidedTour),
    isAboveDialogs: true,
  },
  {
    name: 'app-discovery',
    component: onDemand(
      async () => (await import('../guide/discovery/AppDiscoveryGuide.tsx')).AppDiscoveryGuide,
    ),
    isAboveDialogs: true,
  },
  {
    name: 'app-updates',
    component: onDemand(
      async () => (await import('../apps/contributions/AppContributionsSync.tsx')).AppContributionsSync,
    ),
  },
  {
    name: 'agents',
    component: onDemand(
      async () => (await import('../agents/relay/AgentRelayProvider.tsx')).AgentRelayProvider,
    ),
  },
  {
    name: 'selection-toolbar',
    isOn: isDesktopApp,
    component: onDemand(
      async () =>
        (await import('../ai/selectionToolbar/TextSelectionConfigSync.tsx')).TextSelectionConfigSync,
    ),
  },
  {
    name: 'app-windows',
    component: onDemand(async () => (await import('../apps/windows/AppWindows.tsx')).AppWindows),
  },
  {
    name: 'note-menu',
    component: onDemand(async () => (await import('../notes/menu/NoteMenuHost.tsx')).NoteMenuHost),
  },
  {
    name: 'comment-requests',
    component: onDemand(async () => (await import('../notes/comments/CommentRequests.tsx')).CommentRequests),
  },
  {
    name: 'card-tooltip',
    component: onDemand(async () => (await import('../notes/card/CardTooltip.tsx')).CardTooltip),
  },
  {
    name: 'ai-writing',
    component: onDemand(async () => (await import('../ai/writing/AiWriteHost.tsx')).AiWriteHost),
  },
  {
    name: 'fullscreen-note',
    component: onDemand(
      async () => (await import('../feed/fullscreen/FullscreenNoteHost.tsx')).FullscreenNoteHost,
    ),
  },
  {
    name: 'selected-notes',
    component: onDemand(
      async () => (await import('../feed/selection/QuenzoMultiSelectPop.tsx')).QuenzoMultiSelectPop,
    ),
  },
  {
    name: 'music-player',
    component: onDemand(async () => (await import('../music/QuenzoMusicPlayer.tsx')).QuenzoMusicPlayer),
  },
  {
    name: 'companion',
    component: onDemand(async () => (await import('../companion/CompanionHost.tsx')).CompanionHost),
  },
  {
    name: 'assistant',
    component: onDemand(async () => (await import('../guide/assistant/AssistantHost.tsx')).AssistantHost),
    isAboveDialogs: true,
  },
  {
    name: 'notices',
    component: onDemand(async () => (await import('../shell/layout/Notices.tsx')).Notices),
    isAboveDialogs: true,
  },
  {
    name: 'update',
    component: onDemand(async () => (await import('../shell/updates/UpdatePrompt.tsx')).UpdatePrompt),
    isAboveDialogs: true,
  },
]
