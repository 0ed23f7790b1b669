import { payrollOf } from '../../areas/payroll/seed.ts'
import { count, ranked, readFrom, table } from '../recordsForQuestion.ts'
import { type Ask, type Script, type Steps, say, tool } from '../script.ts'

function* staff({ demo, session }: Ask): Steps {
  const { employees } = payrollOf(session.organisation, demo)
  const areas = ranked(
    employees,
    ({ area }) => area || 'Sin área',
    (members) => members.length,
  )
  yield tool('consultar_registros', {}, readFrom('Sueldos', employees))
  yield say(
    `Hay **${count(employees.length, 'empleado')}** con legajo en [Sueldos](/sueldos).`,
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
