import { IndentPlugin } from '@platejs/indent/react'

export const headings = ['h1', 'h2', 'h3', 'h4', 'h5', 'h6']

/** Blocks that can stand in, and so can be items of a list. */
export const indented = [...headings, 'p', 'blockquote', 'code_block', 'toggle', 'img']

export const IndentKit = [IndentPlugin.configure({ inject: { targetPlugins: indented } })]
