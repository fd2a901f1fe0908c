import { createPlatePlugin } from 'platejs/react'
import { idleTime } from '../../platform/idleTime.ts'
import { onDemand } from '../../ui/onDemand.tsx'
import { notifyToolbars } from '../surface/selectionState.ts'
import { BlockPlaceholder } from '../tools/toolbar/BlockPlaceholder.tsx'
import { FixedToolbar } from './toolbars/FixedToolbar.tsx'

/** The formatting bar. It takes no props, so that it does not render again at every key. */
export const FixedToolbarKit = [
  createPlatePlugin({
    key: 'fixed-toolbar',
    render: { beforeEditable: () => <FixedToolbar /> },
    handlers: { onChange: ({ editor }) => notifyToolbars(editor) },
  }),
]

const SelectionToolbar = onDemand(async () => {
  await idleTime()
  return (await import('./toolbars/FloatingToolbar.tsx')).SelectionToolbar
})

/** The toolbar beside selected text, which loads when the text is painted. */
export const FloatingToolbarKit = [
  createPlatePlugin({ key: 'floating-toolbar', render: { afterEditable: () => <SelectionToolbar /> } }),
]

const MediaTools = onDemand(async () => {
  await idleTime()
  return (await import('../kinds/media/MediaTools.tsx')).MediaTools
})

/** Preview, sizes and captions of media, which load after the text is painted. */
export const MediaToolsKit = [
  createPlatePlugin({ key: 'media-tools', render: { afterEditable: () => <MediaTools /> } }),
]

export const BlockPlaceholderKit = [
  createPlatePlugin({ key: 'blockPlaceholder', render: { afterEditable: () => <BlockPlaceholder /> } }),
]
