import { ColumnItemPlugin, ColumnPlugin } from '@platejs/layout/react'
import { ColumnElement } from '../elements/columns/ColumnElement.tsx'
import { ColumnGroupElement } from '../elements/columns/ColumnGroupElement.tsx'

export const ColumnKit = [
  ColumnPlugin.withComponent(ColumnGroupElement),
  ColumnItemPlugin.withComponent(ColumnElement),
]
