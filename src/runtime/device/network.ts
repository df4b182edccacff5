import { type ConnectionStatus, Network } from '@capacitor/network'

/**
 * Tells the kind of network, now and whenever it changes; "none" without one. Whether it leads to the internet doesn't
 * matter: a firm's backend may stand in its own house.
 */
export async function followNetwork(tell: (type: string) => void) {
  const told = ({ connectionType }: ConnectionStatus) => tell(connectionType)
  await Network.addListener('networkStatusChange', told)
  told(await Network.getStatus())
}
