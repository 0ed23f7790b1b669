import type { ComponentProps, ReactNode } from 'react'
import { Card } from '#core/ui/Card.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { shadeScrollEdges } from '#kit/lists/shadeScrollEdges.ts'
import type { Cents } from '#locale/money.ts'
import { formatBookAmount, formatBookAmountOrBlank } from '../booksLabels.ts'
import '#kit/table/DataTable.css'
import './BooksTable.css'

type Props = ComponentProps<'table'> & {
  label: string
  /** The class of the element that scrolls the table. */
  boxClassName?: string
  /**
   * Whether the cells are inputs. Keyboard users can reach those directly, so the scrolling element needs no tab stop.
   */
  hasFields?: boolean
  /** Shown below the table, inside the scrolling area. */
  after?: ReactNode
}

/** A table for what `DataTable` does not support: merged cells, two header rows, or totals that stay visible. */
export function BooksTable({ label, boxClassName, hasFields, after, className, ...table }: Props) {
  return (
    <section
      ref={shadeScrollEdges}
      aria-label={label}
      // Lets keyboard users scroll the table.
      tabIndex={hasFields ? undefined : 0}
      className={classNames('relative isolate overflow-auto -outline-offset-2', boxClassName)}
    >
      <table {...table} aria-label={label} className={classNames('data-table books-table min-w-160', className)} />
      {after && <div className="sticky left-0">{after}</div>}
    </section>
  )
}

/** A card for a table that fills it from edge to edge. */
export function TableCard({ children }: { children: ReactNode }) {
  return <Card className="min-w-0 overflow-clip [&_tr>:first-child]:pl-4.5 [&_tr>:last-child]:pr-4.5">{children}</Card>
}

/** A cell with an amount. `side` is for debits and credits: it leaves the cell blank if the amount is zero. */
export function AmountCell({ cents, side }: { cents: Cents; side?: boolean }) {
  return (
    <td data-align="right" className="tabular-nums">
      {side ? formatBookAmountOrBlank(cents) : formatBookAmount(cents)}
    </td>
  )
}

export const AmountHeaders = ({ names }: { names: string[] }) =>
  names.map((name) => (
    <th key={name} scope="col" data-align="right">
      {name}
    </th>
  ))

export function AccountName({ codigo, nombre }: { codigo: string; nombre: string }) {
  return (
    <>
      {codigo && <span className="mr-1 font-medium text-muted tabular-nums">{codigo}</span>} {nombre}
    </>
  )
}
