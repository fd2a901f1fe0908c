import { DocxPlugin } from '@platejs/docx'
import { createPlatePlugin } from 'platejs/react'
import { inlineStyles } from '../inlineStyles.ts'

/** Understands what word processors put on the clipboard. */
export const DocxKit = [
  DocxPlugin,
  createPlatePlugin({
    key: 'inlineStyles',
    inject: { plugins: { html: { parser: { transformData: ({ data }) => inlineStyles(data) } } } },
  }),
]
