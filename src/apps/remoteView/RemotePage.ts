import type { RemoteViewNode } from '../../contracts/apps/remoteView/remoteNodes.ts'
import type { RemoteViewEvent } from '../../contracts/apps/remoteView/remoteView.ts'
import type { ArtifactResource } from '../release/ArtifactResourceCache.ts'

/** Shared by all nodes of a page. */
export interface RemotePage {
  revision: number
  /** The prefix for the ids of form controls. */
  idPrefix: string
  resolveResource: (id: string, kind: 'icon' | 'image') => ArtifactResource | undefined
  emit: (node: RemoteViewNode, event: Pick<RemoteViewEvent, 'eventId' | 'name' | 'value'>) => void
}

type NodeType = RemoteViewNode['type']

/** The nodes of some types. */
export type NodeOf<Type extends NodeType> = Extract<RemoteViewNode, { type: Type }>

/** Returns the resource id of an App's own icon. */
export const iconResourceId = (icon: string) => `icon.${icon.replace(':', '.')}`

/** Returns the data attributes that the style sheet uses. */
export const styleProps = ({ type, style = {} }: RemoteViewNode) => ({
  'data-ui-node': type,
  'data-ui-color': style.color,
  'data-ui-background': style.background,
  'data-ui-padding': style.padding,
  'data-ui-radius': style.radius,
  'data-ui-shadow': style.shadow,
  'data-ui-width': style.width,
  'data-ui-align-self': style.alignSelf,
  'data-ui-hidden-below': style.hiddenBelow,
})
