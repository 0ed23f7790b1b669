import type { UseQueryResult } from '@tanstack/react-query'
import type { ComponentType, ReactNode } from 'react'
import type { FormProps } from '../../shared/forms/FormCard.tsx'
import { FormPanel } from '../../shared/forms/FormPanel.tsx'
import { FilteredListCard, useFilteredRows } from './FilteredListCard.tsx'
import type { TabProps } from './tabProps.ts'

/** The texts of a tab's list, the fields that its search looks at, and the form that adds a record. */
export type ListTabConfig<Row> = {
  title: string
  /** The text below the title. If it is a function, it receives the number of rows that match the search. */
  description: string | ((count: number) => string)
  empty: string
  notFound: string
  searchedFields: (row: Row) => unknown[]
  Form: ComponentType<FormProps>
}

type Props<Row> = {
  config: ListTabConfig<Row>
  tab: TabProps
  query: UseQueryResult<Row[]>
  children: (rows: Row[]) => ReactNode
}

export function ListTab<Row>({ config, tab, query, children }: Props<Row>) {
  const { description, searchedFields, Form, ...texts } = config
  const filtered = useFilteredRows(query, tab.search, searchedFields)
  return (
    <>
      <FormPanel form={tab.form}>
        <Form writes={tab.writes} onSaved={tab.form.close} />
      </FormPanel>
      <FilteredListCard
        {...texts}
        filtered={filtered}
        description={typeof description === 'string' ? description : filtered.rows && description(filtered.rows.length)}
      >
        {children}
      </FilteredListCard>
    </>
  )
}
