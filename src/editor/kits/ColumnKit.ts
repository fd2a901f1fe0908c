import { ColumnItemPlugin, ColumnPlugin } from '@platejs/layout/react'
import { ColumnElement } from '../../editor-elements/columns/ColumnElement.tsx'
import { ColumnGroupElement } from '../../editor-elements/columns/ColumnGroupElement.tsx'

export const ColumnKit = [
  ColumnPlugin.withComponent(ColumnGroupElement),
  ColumnItemPlugin.withComponent(ColumnElement),
]
