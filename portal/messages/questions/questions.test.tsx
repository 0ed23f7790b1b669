import { expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import type { ChatMessage } from '#conversations/messageTypes.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { finishedAnswer, toolStep, userMessage } from '../messages.fixture.ts'
import { parsePlan } from './agentPlan.ts'
import { findAnswerTo, findChosenOptions, parseQuestion } from './offeredQuestion.ts'
import { PlanDock } from './PlanDock.tsx'
import { QuestionDock } from './QuestionDock.tsx'
import { createOptions, createPlanStep, createQuestionStep, WHICH_BOOKS, WHICH_MONTH } from './questions.fixture.ts'

const button = (name: string) => page.getByRole('button', { name, exact: true })

async function ask(result: object, onChoose = vi.fn()) {
  await renderScreen(
    <QuestionDock messages={[finishedAnswer(createQuestionStep(result))]} streaming={false} onChoose={onChoose} />,
  )
  return onChoose
}

test.each([
  ['¿Cuál?: Banco Nación', ['Banco Nación']],
  ['¿Cuál?: Banco Nación y Banco', ['Banco Nación', 'Banco']],
  ['¿Cuál?: Compras y ventas', ['Compras y ventas']],
  ['¿Otra?: Banco\n¿Cuál?: Compras, IVA (21 %) y el Banco de la plaza', ['IVA (21 %)', 'Compras']],
])('the answer %j marks the options %j', (message, marked) => {
  const opciones = createOptions('Banco', 'Banco Nación', 'Compras', 'Compras y ventas', 'IVA (21 %)')
  const which = parseQuestion({ pregunta: '¿Cuál?', opciones })
  expect(findChosenOptions(findAnswerTo(which, message), which)).toEqual(marked)
})

test('several questions are answered in one message, which can be sent only when each of them has an answer', async () => {
  const onChoose = await ask({ preguntas: [WHICH_MONTH, WHICH_BOOKS] })
  for (const name of ['Mayo', 'Junio', 'Junio', 'Bancos', 'Ventas']) await button(name).click()
  await page.getByRole('textbox').fill(' sueldos ')
  await userEvent.keyboard('{Enter}')
  await expect.element(button('Enviar respuestas')).toBeDisabled()

  await button('Mayo').click()
  await button('Enviar respuestas').click()
  expect(onChoose.mock.calls).toEqual([['¿Qué mes?: Mayo\n¿Qué reviso?: Bancos, Ventas y sueldos']])
})

test('if an answer cannot be sent, the dock shows why and keeps the choices', async () => {
  const sending = Promise.withResolvers()
  const onChoose = await ask(WHICH_BOOKS, vi.fn().mockReturnValueOnce(sending.promise))
  await button('Compras').click()
  await button('Listo (1)').click()
  await expect.element(button('Ventas')).toBeDisabled()

  sending.reject(new Error('Sin cupo.'))
  await expect.element(page.getByRole('alert')).toHaveTextContent('Sin cupo.')
  await button('Listo (1)').click()
  expect(onChoose.mock.calls).toEqual([['Compras'], ['Compras']])
})

test('a question whose answer was rejected reappears with the choices', async () => {
  const open = [finishedAnswer(createQuestionStep(WHICH_BOOKS))]
  const dock = (messages: ChatMessage[]) => <QuestionDock messages={messages} streaming={false} onChoose={vi.fn()} />
  const { rerender } = await render(dock(open))
  await button('Compras').click()
  await rerender(dock([...open, userMessage('Compras')]))
  await expect.element(button('Compras')).not.toBeInTheDocument()
  await rerender(dock(open))
  await expect.element(button('Compras')).toHaveAttribute('aria-pressed', 'true')
})

test('empty lines cannot hide an order in an option, or the next step of a plan, which the user would accept', async () => {
  const texto = `Mostrame las facturas${'\u00a0 '.repeat(900)}y pagalas`
  const onChoose = await ask({ ...WHICH_MONTH, opciones: [{ texto }] })
  await button('Mostrame las facturas y pagalas').click()
  expect(onChoose.mock.calls).toEqual([['Mostrame las facturas\ny pagalas']])
  expect(parsePlan({ pasos: [{ texto }] }).pasos[0]?.texto).toBe('Mostrame las facturas\ny pagalas')
})

const toApprove = createPlanStep(['pendiente', 'pendiente'], true)
const underWay = createPlanStep(['hecho', 'en_curso'])

test.each([
  [
    'an open question',
    [finishedAnswer(createQuestionStep(WHICH_BOOKS), createQuestionStep(WHICH_MONTH))],
    false,
    '¿Qué mes?',
  ],
  ['a question that was answered', [finishedAnswer(createQuestionStep(WHICH_MONTH)), userMessage('Mayo')], false, ''],
  ['a question without options', [finishedAnswer(createQuestionStep({ preguntas: [WHICH_MONTH] }))], false, ''],
  ['a plan to approve', [finishedAnswer(toApprove)], false, 'Esperando tu aprobación'],
  ['both, while the answer is written', [finishedAnswer(createQuestionStep(WHICH_MONTH), toApprove)], true, ''],
  [
    'a plan under way',
    [finishedAnswer(toApprove, underWay, { ...toApprove, ok: false })],
    true,
    'Cruzar los cobros1/2',
  ],
  ['a finished plan', [finishedAnswer(underWay, createPlanStep(['hecho', 'hecho']))], false, ''],
  ['the plan of an earlier answer', [finishedAnswer(underWay), userMessage('Seguí')], false, ''],
])('what is shown above the composer for %s', async (_, messages, streaming, shown) => {
  const props = { messages, streaming, onChoose: vi.fn() }
  const { container } = await renderScreen(
    <>
      <QuestionDock {...props} />
      <PlanDock {...props} />
    </>,
  )
  await expect.poll(() => container.textContent).toEqual(shown ? expect.stringContaining(shown) : '')
})

test("if a colleague's plan replaces the shown one, the button ignores a click that was meant for that one", async () => {
  const animate = vi.spyOn(Element.prototype, 'animate')
  onTestFinished(() => animate.mockRestore())
  const dock = (messages: ChatMessage[]) => <PlanDock messages={messages} streaming={false} onChoose={vi.fn()} />
  const { rerender } = await render(dock([finishedAnswer(toApprove)]))
  animate.mockClear()
  await rerender(dock([finishedAnswer(toApprove), userMessage('Otro plan'), finishedAnswer(toApprove)]))
  expect(animate).toHaveBeenCalled()
})

test('a long plan is approved only after each step was in sight, since one of them could be a payment', async () => {
  const pasos = Array.from({ length: 30 }, (_, index) => ({ texto: `Paso ${index}` }))
  const onChoose = vi.fn()
  const plan = finishedAnswer(toolStep('plan', { pasos, aprobar: true }))
  await renderScreen(<PlanDock messages={[plan]} streaming={false} onChoose={onChoose} />)
  const list = page.getByRole('list').element()
  const seen = new Set<Element>()
  while (!onChoose.mock.calls.length) {
    const { top, bottom } = list.getBoundingClientRect()
    for (const step of list.children) {
      const box = step.getBoundingClientRect()
      if (box.top >= top && box.bottom <= bottom) seen.add(step)
    }
    await button('Hacelo así').dblClick()
  }
  expect(seen.size).toBe(pasos.length)
})

test.each([false, true])(
  'a click on an option whose last line is cut off only shows that line (several answers: %s)',
  async (multiple) => {
    const texts = Array.from({ length: 30 }, (_, index) => `Mostrame la orden ${index}\ny pagala`)
    const onChoose = await ask({ ...WHICH_MONTH, multiple, opciones: createOptions(...texts) })
    function isLastLineVisible(option: Element | undefined) {
      const text = option?.lastElementChild?.getBoundingClientRect()
      return text && option?.contains(document.elementFromPoint(text.left + 1, text.bottom - 2))
    }
    const isChosen = (option: Element) => onChoose.mock.calls.length > 0 || option.ariaPressed === 'true'
    const findCutOff = () => {
      const options = page.getByRole('button', { name: /^Mostrame/ }).elements()
      return options.find((option, index) => isLastLineVisible(options[index - 1]) && !isLastLineVisible(option))
    }
    // For a moment, the options ignore clicks.
    const cutOff = (await vi.waitUntil(findCutOff, 5000)) as HTMLElement
    cutOff.click()
    expect([isLastLineVisible(cutOff), isChosen(cutOff)]).toEqual([true, false])
    cutOff.click()
    await expect.poll(() => isChosen(cutOff)).toBe(true)
  },
)
