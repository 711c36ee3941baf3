export default function MiniChatPage() {
  return (
    <main style={{ margin: 16, padding: 16, borderRadius: 12, background: 'Canvas', color: 'CanvasText' }}>
      <h1>Quick input</h1>
      <button type="button" onClick={() => void desktopAPI.miniChatHide()}>
        Close
      </button>
    </main>
  );
}
