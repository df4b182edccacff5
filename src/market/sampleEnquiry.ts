import type { Enquiry } from '@/records/enquiries'

/** An example, for pages that only show how an enquiry looks. */
export const sampleEnquiry: Enquiry = {
  ...{ id: 'XJ0001', status: 0, updatedAt: '2024-01-01 09:00:00', vin: '', model: '示例车型 1.5T', brand: '' },
  ...{ series: '', year: '', qualityType: '原厂', partPaths: '', remark: '', supplierId: '' },
  parts: [
    { name: '机油滤清器', qty: 1 },
    { name: '前刹车片', qty: 1 },
  ],
  ...{ receiverId: 0, receiverName: '示例收货人', receiverPhone: '13000000000', receiverProvince: '示例省' },
  ...{ receiverCity: '示例市', receiverRegion: '示例区', receiverAddress: '示例路1号' },
}
