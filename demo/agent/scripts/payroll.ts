import { payrollOf } from '../../areas/payroll/seed.ts'
import { pluralize, ranked, readFrom, table } from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

function* staff({ demo, session }: ScriptContext): Steps {
  const { employees } = payrollOf(session.organisation, demo)
  const areas = ranked(
    employees,
    ({ area }) => area || 'Sin área',
    (members) => members.length,
  )
  yield toolCall('consultar_registros', {}, readFrom('Sueldos', employees))
  yield say(
    `Hay **${pluralize(employees.length, 'empleado')}** con legajo en [Sueldos](/sueldos).`,
    table(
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
    steps: staff,
  },
] satisfies Script[]
