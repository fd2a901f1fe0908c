import { ListPlugin } from '@platejs/list/react'
import { listRules } from '../rules/listRules.ts'
import { IndentKit, indented } from './IndentKit.ts'

export const ListKit = [
  ...IndentKit,
  ListPlugin.configure({ inject: { targetPlugins: indented }, inputRules: listRules }),
]
