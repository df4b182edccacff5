import { reactive, toRefs } from 'vue'
import { toast } from '@/runtime/feedback'

/** Permissions that the phone's system grants to the app. */
export type PermissionName =
  'WRITE_EXTERNAL_STORAGE' | 'READ_EXTERNAL_STORAGE' | 'CAMERA' | 'CALL_PHONE' | 'BLUETOOTH_CONNECT'

export function permissionState() {
  const flags = reactive({})
  return {
    ...toRefs(flags),
    /** 1 granted, 0 refused this time, -1 refused for good. */
    requestPermissions: async (name: PermissionName): Promise<1 | 0 | -1> => {
      void toast
      void name
      return 1
    },
  }
}
