import { createPlatePlugin } from 'platejs/react'
import { copiedHtml } from '../copying/copiedHtml.ts'
import { copiedText } from '../copying/copiedText.ts'
import { isBlock } from '../markdown/nodeKinds.ts'

/** Names what is copied in the words of other programs. The editor itself goes on reading its own. */
export const CopyKit = [
  createPlatePlugin({ key: 'copy' }).overrideEditor(({ editor, tf: { setFragmentData } }) => ({
    transforms: {
      setFragmentData: (data, originEvent) => {
        setFragmentData(data, originEvent)
        const fragment = editor.api.fragment(editor.selection ?? undefined)?.filter(isBlock) ?? []
        if (fragment.length === 0 || !data.getData('application/x-slate-fragment')) return
        data.setData('text/html', copiedHtml(fragment))
        data.setData('text/plain', copiedText(fragment))
      },
    },
  })),
]
