import { ListPlugin } from '@platejs/list/react'
import { itemNumber } from '../itemNumber.ts'
import { listRules } from '../rules/listRules.ts'
import { IndentKit, indented } from './IndentKit.ts'

export const ListKit = [
  ...IndentKit,
  ListPlugin.configure({
    inject: { targetPlugins: indented },
    options: {
      // To the plugin no number is lower than 1. It counts right when it begins behind an item that has the 0.
      getSiblingListOptions: {
        breakQuery: (sibling, item) => sibling.indent === item.indent && itemNumber(sibling) === 0,
      },
    },
    inputRules: listRules,
  }).overrideEditor(({ editor, tf: { deleteFragment } }) => ({
    transforms: {
      // The editor begins anew when all of a note goes. Who deletes the words of its only item means to keep the box.
      deleteFragment: (options) => {
        const isOneItem = editor.children.length === 1 && editor.children[0]?.listStyleType
        if (isOneItem && editor.api.isExpanded()) editor.tf.delete()
        else deleteFragment(options)
      },
    },
  })),
]
