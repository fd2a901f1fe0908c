import { TableCellHeaderPlugin, TableCellPlugin, TablePlugin, TableRowPlugin } from '@platejs/table/react'
import { TableCellElement } from '../elements/tables/TableCellElement.tsx'
import { TableElement } from '../elements/tables/TableElement.tsx'
import { TableRowElement } from '../elements/tables/TableRowElement.tsx'

export const TableKit = [
  TablePlugin.configure({ options: { disableMerge: false, minColumnWidth: 48 } }).withComponent(TableElement),
  TableRowPlugin.withComponent(TableRowElement),
  TableCellPlugin.withComponent(TableCellElement),
  TableCellHeaderPlugin.withComponent(TableCellElement),
]
