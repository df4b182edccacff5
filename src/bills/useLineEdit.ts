import { ref } from 'vue'
import { toast } from '@/runtime/feedback'
import { type BillSettings, type FieldRow, type Line, type LineKind, num, setWarehouse, tidy } from './line'
import type { Bin, Places, Unit, Warehouse } from './usePlaces'

const takesFigure = ({ kind }: FieldRow) => kind === 'stepper' || kind === 'input'

type Choice = { text: string; value: Unit | Warehouse | Bin }

/** A line on the way to being changed: everything happens on a copy until it is taken. */
export function useLineEdit(kind: () => LineKind, settings: BillSettings, places: Places) {
  const line = ref<Line>()
  const choosing = ref<{ title: string; choices: Choice[]; take: (value: any) => void }>()

  function set(field: string, value: unknown) {
    if (!line.value) return
    line.value[field] = value
    kind().changed(line.value, field, settings)
    const warning = kind().warning?.(line.value, field, settings)
    if (warning) toast(warning)
  }

  /** Opens the choice when it has come, if the same line is still being edited. */
  async function choose<Value extends Unit | Warehouse | Bin>(
    title: string,
    asked: Promise<Value[] | undefined>,
    text: (value: Value) => string,
    take: (value: Value) => void,
  ) {
    const edited = line.value
    const values = await asked
    if (!values || !edited || line.value !== edited) return
    choosing.value = { title, choices: values.map((value) => ({ text: text(value), value })), take }
  }

  return {
    line,
    choosing,
    settings,
    get kind() {
      return kind()
    },
    begin(copy: Line) {
      line.value = JSON.parse(JSON.stringify(copy))
    },
    end() {
      line.value = undefined
      choosing.value = undefined
    },
    set,
    /** Ends a choice, with the entry at this place if there is one. */
    pick(place = -1) {
      const open = choosing.value
      choosing.value = undefined
      const choice = open?.choices[place]
      if (choice) open?.take(choice.value)
    },
    step(by: 1 | -1) {
      const now = num(line.value?.unittotalqty)
      if (by < 0 && now <= kind().lowest(settings)) return
      set('unittotalqty', tidy(now + by))
    },
    tap(row: FieldRow) {
      const edited = line.value
      if (!edited) return
      if (row.kind === 'unit' && edited.lotunitcode) {
        choose(
          '选择单位',
          places.units(edited.lotunitcode),
          (unit) => unit.currentunit,
          (unit) => {
            edited.unit = unit.currentunit
            set('mateqty', unit.mateqty)
          },
        )
      } else if (row.kind === 'warehouse') {
        choose(
          '选择仓库',
          places.warehouses(),
          (place) => place.location,
          (place) => setWarehouse(edited, place),
        )
      } else if (row.kind === 'bin') {
        if (!edited.locationcode) return toast('请先选择仓库！')
        choose(
          '选择仓位',
          places.bins(edited.locationcode),
          ({ bin }) => bin,
          // The record of the bin has an id of its own.
          ({ bin, locationcounty, deliverysort }) => Object.assign(edited, { bin, locationcounty, deliverysort }),
        )
      }
    },
    /** The finished line; nothing, after saying why, when it can't be taken. */
    take() {
      if (!line.value) return undefined
      const edited = line.value
      const garbled = kind().rows.find((row) => takesFigure(row) && Number.isNaN(Number(edited[row.field] ?? '')))
      const refusal = garbled ? `请输入正确的${garbled.label}` : kind().refusal(edited, settings)
      if (refusal) {
        toast(refusal)
        return undefined
      }
      const taken: Line = {
        ...edited,
        unittotalqty: num(edited.unittotalqty),
        discountrate: num(edited.discountrate),
      }
      if (taken.nowprice === '') taken.nowprice = 0
      return taken
    },
  }
}
export type LineEdit = ReturnType<typeof useLineEdit>
