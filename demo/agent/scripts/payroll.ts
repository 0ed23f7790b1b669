import { payrollOf } from '../../areas/payroll/seed.ts'
import { formatMarkdownTable, groupAndSortBySum, pluralize, resultWithSource } from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

function* answerStaff({ demo, session }: ScriptContext): Steps {
  const { employees } = payrollOf(session.organization, demo)
  const areas = groupAndSortBySum(
    employees,
    ({ area }) => area || 'Sin área',
    (members) => members.length,
  )
  yield toolCall('consultar_registros', {}, resultWithSource('Sueldos', employees))
  yield say(
    `Hay **${pluralize(employees.length, 'empleado')}** con legajo en [Sueldos](/sueldos).`,
    formatMarkdownTable(
      ['Área', 'Empleados'],
      areas.map(({ key, members }) => [key, members.length]),
    ),
  )
}

export default [
  {
    needs: 'ver_facturacion',
    when: /cuant\w+ (empleados|personas trabajan|gente trabaja)|\blegajos\b|quien(es)? trabajan? (aca|con nosotros)/,
    example: '¿Cuántos empleados tenemos?',
    steps: answerStaff,
  },
] satisfies Script[]
