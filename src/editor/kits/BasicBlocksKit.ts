import {
  BlockquotePlugin,
  H1Plugin,
  H2Plugin,
  H3Plugin,
  H4Plugin,
  H5Plugin,
  H6Plugin,
  HorizontalRulePlugin,
} from '@platejs/basic-nodes/react'
import { ParagraphPlugin } from 'platejs/react'
import { HorizontalRuleElement } from '../elements/HorizontalRuleElement.tsx'
import { headingRule, horizontalRuleRules, quoteRule } from '../rules/blockRules.ts'

const headings = [H1Plugin, H2Plugin, H3Plugin, H4Plugin, H5Plugin, H6Plugin]

export const BasicBlocksKit = [
  ParagraphPlugin,
  ...headings.map((plugin, index) =>
    plugin.configure({
      inputRules: [headingRule(index + 1)],
      rules: { break: { empty: 'reset' } },
      shortcuts: { toggle: { keys: `mod+alt+${index + 1}` } },
    }),
  ),
  BlockquotePlugin.configure({
    inputRules: [quoteRule],
    shortcuts: { toggle: { keys: 'mod+shift+period' } },
  }),
  HorizontalRulePlugin.configure({ inputRules: horizontalRuleRules }).withComponent(HorizontalRuleElement),
]
