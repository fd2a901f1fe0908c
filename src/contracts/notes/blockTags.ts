/** Tags around lines of text. In the editor, Enter on an empty last line leaves them, and Backspace at their start removes them. */
export const frameTags = ['callout'] as const

/** Tags around other blocks. */
export const boxTags = [...frameTags, 'column_group', 'column'] as const

/** Tags that stand for a block by themselves. */
export const voidTags = ['toc', 'excalidraw', 'video', 'audio', 'file', 'media_embed', 'app-block'] as const

/** The blocks that Markdown has no syntax for. A note stores them as tags, each on a line of its own. */
export const blockTags = [...boxTags, ...voidTags]

export type BlockTag = (typeof blockTags)[number]
export type BoxTag = (typeof boxTags)[number]
