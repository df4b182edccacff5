import { computed, onScopeDispose, shallowRef } from 'vue'
import { $u } from '@/api'
import { $api } from '@/api/gateway'
import { useSweepEffect } from '@/common/useSweepEffect'
import { toast } from '@/runtime/feedback'
import { onPageShow, openPage } from '@/runtime/pages'
import { storage } from '@/runtime/storage'
import { useStore, type Vehicle } from '@/store'

/** A vehicle, as the catalogue knows it, too. */
type Fitted = Vehicle & { brandCode?: string; mcid?: string }

const unknown = { levelId: '', vehicleConfig: '', brand: '', year: '', emissionStandard: '', series: '' }

/** No part has this number: the question that finds nothing. */
const nothing = '-'

/**
 * Narrows the stock to the parts that fit one vehicle. The shop's settings say who knows them: the catalogue ("1"),
 * which is asked again with each search text, or the backend.
 */
export function useVehicleFilter() {
  const store = useStore()
  const source = String(storage.get('systemList')?.SysCarSourceDefault || '1')
  const isCatalogue = source === '1'
  const vehicle = shallowRef<Fitted>()
  const parts = shallowRef<string[]>()

  // ---- the parts of a vehicle; nothing when they could not be had ----

  const askCatalogue = async <Data>(path: string, data: object) => {
    const response = await $api<Data>({ url: `mdqt/llq/${path}`, method: 'GET', data }).catch(() => undefined)
    return response?.data.code === 1 ? response.data.data : undefined
  }
  async function searchCatalogue({ vin, brandCode = '', mcid = '' }: Fitted, word: string) {
    const asked = { brandCode, mcid, search_key: word, ...(vin && { vin }) }
    const found = await askCatalogue<{ pid: string }[] | null>('vins/engine/parts/search_key', asked)
    return found === undefined ? undefined : (found ?? []).map(({ pid }) => pid)
  }
  async function askBackend({ vin, levelId }: Fitted) {
    if (vin) {
      const { usercode: userCode, username: userName } = store.UserInfo
      const reply = await $u.run<{ itemCode: string }[] | null>('epCcarItemGetByVin', { vin, userCode, userName })
      return reply && (reply.data ?? []).map(({ itemCode }) => itemCode)
    }
    const reply = await $u.run<{ lyProduct?: { models?: string[] | string } | null }[] | null>(
      'epCgetProductByLevelId',
      { isAll: true, levelIds: [levelId] },
    )
    return reply && (reply.data ?? []).flatMap(({ lyProduct }) => lyProduct?.models ?? [])
  }
  const partsOf = (one: Fitted, word: string) => (isCatalogue ? searchCatalogue(one, word) : askBackend(one))

  let looked = 0
  /**
   * The vehicle and its parts change together: never one above those of another. False when the parts could not be had,
   * nothing when something else was wanted meanwhile.
   */
  async function take(one: Fitted, word = '') {
    const run = ++looked
    const found = await partsOf(one, word)
    if (run !== looked) return undefined
    if (!found) return false
    vehicle.value = one
    parts.value = found
    return true
  }

  async function readVin() {
    if ((await store.requestPermissions('CAMERA')) !== 1) return undefined
    const vin = await useSweepEffect(3)
    if (!vin) return undefined
    const config = await $u.run<(Fitted & { brandImg: string }) | null>('carvinGetVehicleConfig', {
      vin,
      isIdentify: true,
    })
    if (!config) return undefined
    if (!config.data) return void toast(config.msg || 'Vin号不正确！')
    $u.run('epcLogSaveVin', { ...config.data, vin }, { quiet: true })
    const { brandImg: logo, ...about } = config.data
    const known = isCatalogue ? await askCatalogue<Pick<Fitted, 'brandCode' | 'mcid'>>('vins/cars/vin', { vin }) : {}
    const read: Fitted = { ...unknown, ...about, vin, logo, ...known }
    store.setVehicle(read)
    return read
  }

  // ---- choosing a model: the chooser leaves the vehicle in the store ----

  const chooser = ({ 1: 'pages/index/inquireEPC/cxchaxun/index/index2', 2: 'pages/models/modelsYh2' } as const)[source]
  let choice: { stop: () => void; take: (one: Fitted) => unknown; left?: Fitted } | undefined
  function endChoice() {
    choice?.stop()
    const ended = choice
    choice = undefined
    return ended
  }
  onPageShow(() => {
    const { left, take } = endChoice() ?? {}
    if (left) take?.({ ...left })
  })
  onScopeDispose(endChoice)

  return {
    vehicle,
    canChoose: Boolean(chooser),
    /** Whether search texts look for parts of the vehicle instead of goods. */
    searchesParts: computed(() => isCatalogue && Boolean(vehicle.value)),
    params: () => (parts.value ? { oeList: parts.value.join() || nothing } : {}),
    take,
    readVin,
    choose(take: (one: Fitted) => unknown) {
      if (!chooser) return
      endChoice()
      const stop = store.$onAction(({ name, args }) => {
        if (choice && name === 'setVehicle') choice.left = args[0] as Fitted
      })
      choice = { stop, take }
      if (!openPage(chooser, source === '1' ? { type: 'shoop', saixuan: 'shoop' } : {})) endChoice()
    },
    clear() {
      looked++
      vehicle.value = undefined
      parts.value = undefined
    },
  }
}
export type VehicleFilter = ReturnType<typeof useVehicleFilter>
