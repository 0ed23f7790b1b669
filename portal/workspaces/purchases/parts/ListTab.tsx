import type { UseQueryResult } from '@tanstack/react-query'
import type { ComponentType, ReactNode } from 'react'
import type { FormProps } from '../../shared/forms/FormCard.tsx'
import { FormPanel } from '../../shared/forms/FormPanel.tsx'
import { FoundList, useFound } from './FoundList.tsx'
import type { TabProps } from './tabProps.ts'

/** What a tab says of its records, where it searches them, and the form that adds one. */
export type ListKind<Row> = {
  title: string
  /** A text, or one made of the number of rows found. */
  description: string | ((count: number) => string)
  empty: string
  notFound: string
  searched: (row: Row) => unknown[]
  Form: ComponentType<FormProps>
}

type Props<Row> = {
  kind: ListKind<Row>
  tab: TabProps
  query: UseQueryResult<Row[]>
  children: (rows: Row[]) => ReactNode
}

export function ListTab<Row>({ kind, tab, query, children }: Props<Row>) {
  const { description, searched, Form, ...texts } = kind
  const found = useFound(query, tab.search, searched)
  return (
    <>
      <FormPanel form={tab.form}>
        <Form writes={tab.writes} onSaved={tab.form.close} />
      </FormPanel>
      <FoundList
        {...texts}
        found={found}
        description={typeof description === 'string' ? description : found.rows && description(found.rows.length)}
      >
        {children}
      </FoundList>
    </>
  )
}
