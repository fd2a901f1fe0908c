import { BaseLinkPlugin, LinkRules } from '@platejs/link'
import { toPlatePlugin } from 'platejs/react'
import { LinkElement } from '../elements/links/LinkElement.tsx'
import { LinkFloatingToolbar } from '../elements/links/LinkFloatingToolbar.tsx'
import { outsideCode } from '../outsideCode.ts'

export const LinkKit = [
  toPlatePlugin(BaseLinkPlugin)
    .configure({
      render: { afterEditable: LinkFloatingToolbar },
      inputRules: [
        LinkRules.markdown(),
        LinkRules.autolink({ variant: 'paste' }),
        LinkRules.autolink({ variant: 'space', enabled: outsideCode }),
        LinkRules.autolink({ variant: 'break', enabled: outsideCode }),
      ],
    })
    .withComponent(LinkElement),
]
