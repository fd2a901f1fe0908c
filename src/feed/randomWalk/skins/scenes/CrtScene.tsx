/** The screen of an old terminal. */
export const CrtScene = () => (
  <div className="scene scene-crt">
    <i className="crt-noise" />
    <p className="crt-status">
      QUENZO MEMORY TERMINAL <span>● ONLINE</span>
    </p>
    <p className="crt-readout">
      CH 07 · 15.734 KHZ
      <br />
      SIGNAL LOCKED
    </p>
  </div>
)
